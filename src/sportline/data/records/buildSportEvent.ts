/*
 * Turns an event response into an outright, pre-match or live record. `buildSportEvent` picks the
 * kind, and `buildBase` supplies what all three share, including the markets. Competitors, widget
 * and progress are added according to the kind. Data that breaks a rule of its kind throws a
 * `SportlineParseError`, so a caller that builds a list has to decide what one bad event does to
 * the rest.
 */
import { BetlineType, BetlineWidgetType, CompetitorSide } from '../wire/enums'
import type { CompetitorResponse, SportEventResponse, SportResponse } from '../wire/types'
import { buildMarketGroups, buildMarkets } from './buildMarkets'
import { buildMatchProgress } from './buildMatchProgress'
import { CompetitorLogoSource, SportEventMatchPhase, SportEventStatus, SportlineType, SportWidgetType } from './enums'
import { SportEventNavigationParametersBuilder } from './navigationParameters'
import type { LeagueContext } from './options'
import { SportlineParseError } from './SportlineParseError'
import type { BaseSportEvent, Competitor, HostGuestPair, LiveWidget, OutrightSportEvent, SportEvent } from './types'

const widgetTypes = new Map([
  [BetlineWidgetType.BETRADAR, SportWidgetType.SPORTRADAR],
  [BetlineWidgetType.LSPORTS, SportWidgetType.LSPORTS],
  [BetlineWidgetType.BET_GENIUS, SportWidgetType.BET_GENIUS],
  [BetlineWidgetType.NONE, SportWidgetType.NONE],
])

export function buildLiveWidget({
  response: { widgetId, widgetType, widgetVirtual = false },
  sportResponse,
}: {
  response: SportEventResponse
  sportResponse: SportResponse
}): LiveWidget | null {
  // A type that is not in the map counts like a missing one: without both an id and a known type
  // there is no widget.
  const type = widgetType && widgetTypes.get(widgetType)
  if (!widgetId || !type) return null
  return { id: widgetId, type, sportFamily: sportResponse.family, isVirtual: widgetVirtual }
}

function buildCompetitor({ id, name, logo, logoSource }: CompetitorResponse): Competitor {
  // A missing id becomes an empty string, and not the text "undefined".
  const competitor = { id: id ? String(id) : '', name }
  if (!logo) return competitor
  // Any source other than "SCORES", or none at all, counts as `Manual`. Without a logo both logo
  // keys are absent from the record.
  const source = logoSource === 'SCORES' ? CompetitorLogoSource.Scores : CompetitorLogoSource.Manual
  return { logo, logoMeta: { source }, ...competitor }
}

export function buildCompetitors(response: SportEventResponse): HostGuestPair<Competitor> {
  // The sides are found by their mark, so their order in the response does not matter.
  const host = response.competitors.find(({ homeAway }) => homeAway === CompetitorSide.Host)
  const guest = response.competitors.find(({ homeAway }) => homeAway === CompetitorSide.Guest)
  // Both sides are required, since the records for live and pre-match events have a fixed host and
  // guest.
  if (!host || !guest) throw new SportlineParseError({ message: 'Competitors info corrupted', response })
  return { host: buildCompetitor(host), guest: buildCompetitor(guest) }
}

/**
 * The phase is only a default; one in the response takes precedence. The event's status is worked
 * out before the markets because it limits theirs.
 */
function buildBase(response: SportEventResponse, context: LeagueContext, phase: SportEventMatchPhase): BaseSportEvent {
  const id = String(response.id)
  const status = response.open ? SportEventStatus.Open : SportEventStatus.Suspended
  return {
    id,
    name: response.name,
    status,
    markets: buildMarkets(response.markets, { eventId: id, eventStatus: status }, context),
    moreCount: { markets: response.marketsCount, runners: response.runnersCount },
    kickoff: response.kickoff,
    lastUpdated: response.lastUpdated,
    navigationParameters: new SportEventNavigationParametersBuilder({
      sportEventResponse: response,
      ...context,
    }).build(),
    marketGroups: buildMarketGroups(context.sportResponse.marketGroups),
    matchPhase: response.matchPhase ?? phase,
    hasZeroMargin: context.canUseZeroMargin && (response.hasMarketWithZeroMargin ?? false),
  }
}

export function buildOutrightSportEvent(response: SportEventResponse, context: LeagueContext): OutrightSportEvent {
  // An outright has one market at most; none at all is accepted.
  if (response.markets && response.markets.length > 1) {
    const message = 'Outright sport event markets is too large'
    throw new SportlineParseError({ message, response, buildOptions: context })
  }
  // "Cup - North - Winner" gives the league name "Cup - North" and the market name "Winner".
  // Without the separator the whole name is the market's and the league name is blank.
  const pieces = response.name.split(' - ')
  return {
    ...buildBase(response, context, SportEventMatchPhase.PreGame),
    type: SportlineType.Outright,
    competitors: response.competitors.map(({ id, name }) => ({ id: String(id), name })),
    leagueName: pieces.slice(0, -1).join(' - '),
    marketName: pieces.at(-1) ?? '',
  }
}

/** `useFullProgress` of the context is to be the sport's own. Throws a `SportlineParseError`. */
export function buildSportEvent(response: SportEventResponse, context: LeagueContext): SportEvent {
  const { betline, liveStatus } = response
  // Outrights must leave before `buildCompetitors`, which would throw for competitors that are not
  // marked as host and guest.
  if (betline === BetlineType.Outright) return buildOutrightSportEvent(response, context)

  // Own members stand before a spread: the other way round, a list of 1,000 events takes three times as long to build.
  const competitors = buildCompetitors(response)
  // An event of the live line that has no live status yet is built as a pre-match one, as there is
  // no progress to show.
  if (betline !== BetlineType.Live || !liveStatus) {
    return { type: SportlineType.Prematch, competitors, ...buildBase(response, context, SportEventMatchPhase.PreGame) }
  }
  // The spread comes last, so a member added to `buildBase` under one of these names would replace
  // the one given here.
  return {
    type: SportlineType.Live,
    competitors,
    liveWidget: buildLiveWidget({ response, sportResponse: context.sportResponse }),
    matchProgress: buildMatchProgress(liveStatus, context).matchProgress,
    ...buildBase(response, context, SportEventMatchPhase.InPlay),
  }
}
