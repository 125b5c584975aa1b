/*
 * Tells the client where the stream and the outside widgets of an event are, and serves the one
 * page that stands behind all those frame addresses. The widget queries name the sport families to
 * show, taken from the leagues marked with that provider's widget type. The stream query goes by a
 * single event and refuses unless it is live and its league has a stream.
 */
import type {
  GetBetgeniusWidgetConfigurationData,
  GetLSportsWidgetConfigurationData,
  GetMatchStreamUrlData,
  GetSportradarLiveMatchTrackerConfigurationData,
  MatchStreamInput,
} from '@/api'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { Content, Refusal, type Area, type Call } from '../area.ts'
import { backendFolder } from '../demo.ts'
import type { World } from '../world.ts'

/** Nothing is served here: the stand-in page only reads the event's id from it. */
const providerUrl = '/provider/pitch?eventId=${eventId}&fixtureId=${fixtureId}&locale=${locale}'

/**
 * The page is read from the disk at each request, so an edit to it shows without a restart.
 */
const matchPage = () =>
  new Content('text/html; charset=utf-8', readFileSync(join(backendFolder, 'widgets/match.html'), 'utf8'))

/**
 * Several leagues may share a family, and the set keeps one of each in the order of first
 * appearance: leagues of Soccer, Tennis and Soccer give Soccer and Tennis.
 */
function familiesWith(widgetType: string, { line }: World): string[] {
  const leagues = line.leagues.filter((league) => league.widgetType === widgetType)
  return [...new Set(leagues.map(({ sport }) => sport.family))]
}

/** The stream and the outside widgets in the headline of the event page. */
export default {
  queries: {
    'matchStream.getMatchStreamUrl': ({ input, world }: Call<MatchStreamInput>): GetMatchStreamUrlData => {
      // An unknown id gets the same refusal as an event that has no stream or is not live.
      const event = world.line.find(input.eventId)
      if (!event?.league.stream || event.state !== 'live') {
        throw new Refusal('STREAM_UNAVAILABLE', { ru: 'Трансляции нет', en: 'There is no stream' })
      }
      // Only the id is filled in here; `{origin}` has no dollar sign and goes out as written.
      // Event 7 gives `{origin}/iframe-widgets/liveStream?matchId=7`.
      return { result: 'OK', src: `{origin}/iframe-widgets/liveStream?matchId=${event.id}` }
    },

    'configContent.getSportRadarWidgetConfiguration': ({
      world,
    }: Call): GetSportradarLiveMatchTrackerConfigurationData => ({
      active: true,
      theme: null,
      productionUrl: '/provider/tracker',
      customLang: null,
      widgets: familiesWith('BETRADAR', world).map((sport) => ({
        active: true,
        sport,
        name: 'pitch',
        order: 1,
        config: '{}',
      })),
      cssStyles: [],
    }),

    'configContent.getLSportsWidgetConfiguration': ({ world }: Call): GetLSportsWidgetConfigurationData => ({
      active: true,
      productionUrl: providerUrl,
      customLang: null,
      activeSports: familiesWith('LSPORTS', world),
    }),

    'configContent.getBetgeniusWidgetConfiguration': ({ world }: Call): GetBetgeniusWidgetConfigurationData => ({
      active: true,
      productionUrl: providerUrl,
      customLang: null,
      activeSports: familiesWith('BETGENIUS', world),
      widgetStyles: null,
    }),
  },

  routes: {
    'GET /iframe-widgets/sportradarLiveMatchTracker': matchPage,
    'GET /iframe-widgets/lsports': matchPage,
    'GET /iframe-widgets/betgenius': matchPage,
    'GET /iframe-widgets/liveStream': matchPage,
  },
} satisfies Area
