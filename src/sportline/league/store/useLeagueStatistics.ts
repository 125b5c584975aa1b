/*
 * Loads what the statistics service knows of a league, and derives the records of the page from
 * it. Every loader keeps its answer by league id, two refresh parts run the loaders, and the
 * records are computed from the held answers alone. No loader asks for anything while statistics
 * are switched off in the settings.
 */
import {
  getBetlineLeagueTopPlayers,
  getLeagueData,
  getLeaguePlayoffByLeagueId,
  getLeagueStatisticsByLeagueId,
  type LeagueIdRequest,
} from '@/api'
import { getApiClient } from '@/api/client'
import {
  fetchLeagueStandings,
  isStatisticsEmpty,
  isTopPlayersEmpty,
  useEventAnswer,
  useSportlineSettingsStore,
  type SyncOptions,
} from '@/sportline/data'
import { computed, type Ref } from 'vue'
import { toFigures, toLeagueData, toLeagueRepresentationData } from './leagueRecords'
import type { MatchesResults, MatchesStatistic } from './types'
import { useLeaguePart } from './useLeaguePart'

type Request<Answer> = (variables: { options: LeagueIdRequest }, call: { silent: boolean }) => Promise<Answer | null>

/**
 * Null in place of empty maps is what hasStatistic relies on, as it tests these records against
 * null.
 */
const unlessEmpty = <Maps extends object>(maps: Maps) => (isStatisticsEmpty(maps) ? null : maps)

/** What the statistics service knows of a league: its own data, and the tables. Each counts only for its league. */
export function useLeagueStatistics(leagueId: Readonly<Ref<number | null>>) {
  const settings = useSportlineSettingsStore()
  const partOptions = { leagueId, updateInterval: computed(() => settings.sportLinePrematchUpdateInterval) }

  function useAnswer<Answer>(request: Request<Answer>) {
    const held = useEventAnswer<Answer>(leagueId)
    async function load({ silent = false }: SyncOptions): Promise<void> {
      // The loader still ends normally here, so its part counts it as loaded and nobody waits for
      // a switched-off service. An answer already held is not touched.
      if (!settings.isLeagueStatisticEnabled) return
      await held.load((id) => request({ options: { leagueId: id } }, { silent }), null)
    }
    return { answer: held.answer, load }
  }

  const data = useAnswer((variables, call) =>
    getLeagueData(getApiClient(), ({ queries }) => queries.betLine.getLeagueData, variables, call),
  )
  const standings = useAnswer(({ options }, call) => fetchLeagueStandings(options, call))
  const matches = useAnswer((variables, call) =>
    getLeagueStatisticsByLeagueId(
      getApiClient(),
      ({ queries }) => queries.betLine.getLeagueStatisticsByLeagueId,
      variables,
      call,
    ),
  )
  const playoff = useAnswer((variables, call) =>
    getLeaguePlayoffByLeagueId(
      getApiClient(),
      ({ queries }) => queries.betLine.getLeaguePlayoffByLeagueId,
      variables,
      call,
    ),
  )
  const players = useAnswer((variables, call) =>
    getBetlineLeagueTopPlayers(
      getApiClient(),
      ({ queries }) => queries.betLine.getLeagueTopPlayersByLeagueId,
      variables,
      call,
    ),
  )

  // The league's own data has a part to itself, so its isLoaded does not wait for the tables. The
  // second part is loaded once the latest run of all its loaders has ended, by an answer or by a
  // failure.
  const parts = [
    useLeaguePart({ leagueData: data.load }, partOptions),
    useLeaguePart(
      {
        leagueStandings: standings.load,
        leagueMatchesStatistic: matches.load,
        leaguePlayoff: playoff.load,
        topPlayers: players.load,
      },
      partOptions,
    ),
  ]

  const records = {
    leagueData: computed(() => (data.answer.value ? toLeagueData(data.answer.value) : null)),
    leagueRepresentationData: computed(() =>
      data.answer.value ? toLeagueRepresentationData(data.answer.value) : null,
    ),
    leagueStandings: computed(() => standings.answer.value?.standings ?? null),
    leagueMatchesStatistic: computed<MatchesStatistic | null>(() => {
      // Without an answer both are undefined and toFigures makes empty maps of them, so a missing
      // answer and one without figures look the same to unlessEmpty.
      const { sum, average } = matches.answer.value ?? {}
      return unlessEmpty({ sum: toFigures(sum), average: toFigures(average) })
    }),
    leagueMatchesResults: computed<MatchesResults | null>(() => {
      // Comes from the same answer as leagueMatchesStatistic: one request feeds both records, and
      // each can be null on its own.
      const { overallGoals, overallResults } = matches.answer.value ?? {}
      return unlessEmpty({ overallGoals: toFigures(overallGoals), overallResults: toFigures(overallResults) })
    }),
    leaguePlayoff: computed(() => playoff.answer.value ?? null),
    leagueTopPlayers: computed(() => (isTopPlayersEmpty(players.answer.value) ? null : players.answer.value)),
  }

  const hasStatistic = computed(() => {
    const { leagueStandings, leagueMatchesStatistic, leagueMatchesResults, leaguePlayoff, leagueTopPlayers } = records
    const others = [leagueMatchesStatistic, leagueMatchesResults, leaguePlayoff, leagueTopPlayers]
    // Standings are tested by length because an empty list is not null. With standings [] and a
    // playoff the result is true; with [] and null for the others it is false.
    return Boolean(leagueStandings.value?.length) || others.some(({ value }) => value !== null)
  })

  return { parts, records, hasStatistic }
}
