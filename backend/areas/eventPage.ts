/*
 * Supplies an event page with its change subscriptions, stream address and widget configurations.
 * Subscriptions are a set of event ids kept for each customer, which the two mutations change and
 * the query lists. Streams and widgets are worked out from the world's line at each call: the
 * event decides whether there is a stream, and the leagues decide which sports each provider
 * covers. The four iframe routes all serve one local page.
 */
import type {
  BetLineChangeSubscribeRequest,
  BetLineChangeUnsubscribeRequest,
  GetBetgeniusWidgetConfigurationData,
  GetLSportsWidgetConfigurationData,
  GetMatchStreamUrlData,
  GetSportradarLiveMatchTrackerConfigurationData,
  GetSubscribedEventsData,
  MatchStreamInput,
} from '@/api'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { Content, keptFor, Refusal, type Area, type Call } from '../area.ts'
import type { Customer } from '../customers.ts'
import { backendFolder } from '../demo.ts'
import type { World } from '../world.ts'

/**
 * A set, so subscribing twice to one event keeps a single id and one unsubscription removes it.
 */
const subscriptionsOf = keptFor((_customer: Customer) => new Set<number>())

/** Nothing is served here: the stand-in page only reads the event's id from it. */
const providerUrl = '/provider/pitch?eventId=${eventId}&fixtureId=${fixtureId}&locale=${locale}'

/**
 * The file is read again at each request, so an edit to it shows on the next load without a
 * restart.
 */
const matchPage = () =>
  new Content('text/html; charset=utf-8', readFileSync(join(backendFolder, 'widgets/match.html'), 'utf8'))

/**
 * Collects the sports in which at least one league uses this widget. Leagues of one sport repeat
 * its family, and the set removes the repeats: two football leagues and one tennis league give two
 * entries.
 */
function familiesWith(widgetType: string, { line }: World): string[] {
  const leagues = line.leagues.filter((league) => league.widgetType === widgetType)
  return [...new Set(leagues.map(({ sport }) => sport.family))]
}

/** What the event page needs beside the line: subscriptions, streams and the outside widgets. */
export default {
  queries: {
    'betLine.change.getSubscribedEvents': ({ customer }: Call): GetSubscribedEventsData => ({
      eventIds: [...subscriptionsOf(customer)],
    }),

    'matchStream.getMatchStreamUrl': ({ input, world }: Call<MatchStreamInput>): GetMatchStreamUrlData => {
      const event = world.line.find(input.eventId)
      // An unknown event, a league without a stream and an event that is not live all get the same
      // refusal. Past this check the event is known to exist, which the address below relies on.
      if (!event?.league.stream || event.state !== 'live') {
        throw new Refusal('STREAM_UNAVAILABLE', { ru: 'Трансляции нет', en: 'There is no stream' })
      }
      // The id travels in the query because the page is the same for every event.
      return { result: 'OK', src: `{origin}/iframe-widgets/liveStream?matchId=${event.id}` }
    },

    'configContent.getSportRadarWidgetConfiguration': ({ world }: Call): GetSportradarLiveMatchTrackerConfigurationData => ({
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

  mutations: {
    'betLine.change.eventSubscribe': ({ customer, input, world }: Call<BetLineChangeSubscribeRequest>) => {
      // An id has to be in the line when it is added. Nothing here removes it if the event leaves
      // the line later, so the list may name events that can no longer be found.
      if (!world.line.find(input.eventId)) throw new Refusal('MISSING', { ru: 'Событие не найдено', en: 'No such event' })
      subscriptionsOf(customer).add(input.eventId)
      return { result: 'OK' }
    },

    'betLine.change.eventUnsubscribe': ({ customer, input }: Call<BetLineChangeUnsubscribeRequest>) => {
      // No lookup is needed: deleting an id that is not in the set does nothing, and an event that
      // has left the line can still be unsubscribed.
      subscriptionsOf(customer).delete(input.eventId)
      return { result: 'OK' }
    },
  },

  routes: {
    'GET /iframe-widgets/sportradarLiveMatchTracker': matchPage,
    'GET /iframe-widgets/lsports': matchPage,
    'GET /iframe-widgets/betgenius': matchPage,
    'GET /iframe-widgets/liveStream': matchPage,
  },
} satisfies Area
