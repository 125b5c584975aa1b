/*
 * Turns the server's answer for one event into the record that the event page shows. Settings
 * become build options, the answer is resolved to its league, region and sport, and the builders
 * of the records folder each make their share from that common context. The parts that all events
 * have are built first; then the event leaves as live, outright or prematch, with the fields of
 * that kind added. Nothing is kept between calls and the answer itself is not changed.
 */
import { buildMarketGroups, buildMarkets } from '../records/buildMarkets'
import { buildMatchProgress } from '../records/buildMatchProgress'
import { buildLeague, buildRegion, buildSport } from '../records/buildSport'
import { buildCompetitors, buildLiveWidget } from '../records/buildSportEvent'
import { SportEventMatchPhase, SportEventStatus, SportlineType } from '../records/enums'
import { SportEventNavigationParametersBuilder } from '../records/navigationParameters'
import { createBuildSportOptions, type ParseSportlineSettings } from '../records/options'
import type { SportEventDetails } from '../records/types'
import { SportlineResponseMappings } from '../tree/SportlineResponseMappings'
import { BetlineEventStatus, BetlineType } from '../wire/enums'
import type { SportEventResponse } from '../wire/types'

/**
 * Closed is the fallback: a missing status, or one that is neither OPEN nor SUSPENDED, gives a
 * closed event and not an open one.
 */
function toStatus(status: BetlineEventStatus | undefined): SportEventStatus {
  if (status === BetlineEventStatus.OPEN) return SportEventStatus.Open
  return status === BetlineEventStatus.SUSPENDED ? SportEventStatus.Suspended : SportEventStatus.Closed
}

/** Unlike an event of a list, the page's event goes by its `status` text, and an outright keeps all its markets. */
export class SportEventDetailsBuilder {
  constructor(
    private readonly response: SportEventResponse,
    private readonly settings?: ParseSportlineSettings | null,
  ) {}

  /** Throws when the league, region or sport is not given in full, or a match lacks a side. */
  build(): SportEventDetails {
    const { response } = this
    // The same options go to the markets, the sport and the navigation parameters, so one set of
    // settings governs the whole record.
    const options = createBuildSportOptions(this.settings)
    const context = { ...options, ...new SportlineResponseMappings().resolve(response) }
    const { sportResponse } = context
    const id = String(response.id)
    const status = toStatus(response.status)
    // Read only from a live event. It decides both the default phase below and whether the event
    // is built as live.
    const liveStatus = response.betline === BetlineType.Live ? response.liveStatus : undefined

    const details = {
      id,
      name: response.name,
      kickoff: response.kickoff,
      lastUpdated: response.lastUpdated,
      status,
      moreCount: { markets: response.marketsCount, runners: response.runnersCount },
      markets: buildMarkets(response.markets, { eventId: id, eventStatus: status }, options),
      sport: buildSport({ ...options, sport: sportResponse }),
      ...buildLeague(context),
      ...buildRegion(context),
      navigationParameters: new SportEventNavigationParametersBuilder(context).build(),
      marketGroups: buildMarketGroups(sportResponse.marketGroups),
      matchPhase: response.matchPhase ?? (liveStatus ? SportEventMatchPhase.InPlay : SportEventMatchPhase.PreGame),
      hasZeroMargin: options.canUseZeroMargin && (response.hasMarketWithZeroMargin ?? false),
    }

    // Tests the live status and not the betline: a live event that comes without one has no
    // progress to build, and ends as a prematch event at the bottom.
    if (liveStatus) {
      return {
        ...details,
        ...buildMatchProgress(liveStatus, details.sport.representation),
        competitors: buildCompetitors(response),
        type: SportlineType.Live,
        liveWidget: buildLiveWidget({ response, sportResponse }),
      }
    }
    // An outright has no two sides, so `buildCompetitors` is not called for it. Its market name is
    // that of the first built market, or empty when there is none.
    if (response.betline === BetlineType.Outright) {
      const names = { leagueName: details.league.name, marketName: details.markets[0]?.name ?? '' }
      return { ...details, competitors: [], type: SportlineType.Outright, ...names }
    }
    return { ...details, competitors: buildCompetitors(response), type: SportlineType.Prematch }
  }
}
