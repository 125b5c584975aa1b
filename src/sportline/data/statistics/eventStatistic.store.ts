/*
 * Holds three answers of the statistics service for one expected event id and refreshes two of
 * them by timer. The page identifier settles that id, and an answer for another id reads as null,
 * so a change of event needs no clearing. The event page reports the state of the match through
 * `setCurrentLoadedMatchIdentifier`; that state decides which timers do any work, and a watcher on
 * it refreshes at once when the match changes. The page identifier has to be set before
 * `initialRequests`, since without an expected id nothing is asked.
 */
import {
  getBetlineMatchEventStatistics,
  getBetlineMatchStatistics,
  type LeagueStanding,
  type LeagueStandings,
  type MatchEventStatistics,
  type MatchStatistics,
} from '@/api'
import { getApiClient } from '@/api/client'
import { defineStore } from 'pinia'
import { computed, shallowRef, watch } from 'vue'
import { usePageIdentifier } from '../links/pageIdentifier'
import { useSportlineSettingsStore } from '../settings/settings.store'
import { fetchLeagueStandings } from '../widgets/fetchLeagueStandings'
import { BetlineEventStatus, BetlineType } from '../wire/enums'
import type { SportEventResponse } from '../wire/types'
import { buildConfrontationBlocks } from './confrontationBlocks'
import { useEventAnswer } from './useEventAnswer'
import { useRefreshPart } from './useRefreshPart'

type MatchIdentifier = Pick<SportEventResponse, 'id' | 'status' | 'betline'>
/** False once the event is given up as missing. */
type CurrentMatch = MatchIdentifier | null | false

const usualInterval = 60_000
/**
 * Applies from the moment an event is given up until a report request for it succeeds. A match
 * that merely closes keeps the usual interval.
 */
const intervalAfterEnd = 20_000
/** For so long after a match its statistics may still be corrected. */
const correctedFor = 86_400_000

/**
 * Undefined, an empty or a non-numeric text and 0 all become null, so 0 can never be an expected
 * id.
 */
const toId = (id: string | number | undefined) => Number(id) || null
const copyStandings = (answer: LeagueStandings | null) => (answer?.standings ? [...answer.standings] : null)
/**
 * Null is not over: nothing is known of the match yet.
 */
const isOver = (match: CurrentMatch) => match === false || match?.status === BetlineEventStatus.CLOSED

/** What the event page shows beside the markets: earlier games of the teams, their league's table, how the match went. */
export const useSportlineEventStatisticStore = defineStore('sportline-event-statistic', () => {
  const settings = useSportlineSettingsStore()
  const isSportEventStatisticEnabled = computed(() => settings.isSportEventStatisticEnabled)
  const { pageIdentifier, setPageIdentifier } = usePageIdentifier()

  const heldMatch = shallowRef<{ match: CurrentMatch; eventId: string | undefined }>()
  /** What is held for another event than the page's counts as nothing. */
  const currentLoadedMatchIdentifier = computed<CurrentMatch>(() => {
    // The default replaces only undefined, so a held false stays false and keeps its meaning.
    const { match = null, eventId } = heldMatch.value ?? {}
    const { sportEventId } = pageIdentifier.value
    // Without an event id on the page the held match counts whatever its event. With '5' on the
    // page and '4' held, the result is null.
    return !sportEventId || sportEventId === eventId ? match : null
  })
  const expectedStatisticId = computed(() => {
    const { statisticId, sportEventId } = pageIdentifier.value
    const match = currentLoadedMatchIdentifier.value
    // A statistic id on the page wins over the event's own id, and the loaded match is the last
    // resort.
    return toId(statisticId) ?? toId(sportEventId) ?? (match ? match.id : null)
  })

  const headToHead = useEventAnswer<MatchEventStatistics>(expectedStatisticId)
  const postMatch = useEventAnswer<MatchStatistics | false>(expectedStatisticId)
  const standings = useEventAnswer<LeagueStanding[]>(expectedStatisticId)

  /** False when there are none. The page of a missing event waits for this, so there a failed load counts as none. */
  const betlinePostMatchStatistics = computed(
    () =>
      postMatch.answer.value ??
      (currentLoadedMatchIdentifier.value === false && postMatch.hasFailed.value ? false : null),
  )
  const postMatchStatistics = computed(() => betlinePostMatchStatistics.value || null)
  // The answer carries its id as text and the expected one is a number, hence the conversion.
  const isOfExpectedEvent = (statistics: { id: string | null } | null) =>
    statistics?.id === String(expectedStatisticId.value)

  const isBackgroundRequestPriorityIncreased = shallowRef(false)
  const updateInterval = computed(() => (isBackgroundRequestPriorityIncreased.value ? intervalAfterEnd : usualInterval))

  function fetchH2hMatchStatistics(silent: boolean): Promise<void> {
    const request = (eventId: number) =>
      getBetlineMatchEventStatistics(
        getApiClient(),
        ({ queries }) => queries.betLine.getMatchStatisticsEvent,
        { options: { eventId } },
        { silent },
      )
    // There is no check of the switch here; `initialRequests` makes it before calling. No timer
    // repeats this request.
    return headToHead.load(request, null)
  }

  async function fetchPostMatchStatistics(silent: boolean): Promise<void> {
    if (!isSportEventStatisticEnabled.value) return
    // For an unknown event false is held instead of null: it says that the server was asked and
    // has no report, which ends the waiting in `isPostMatchStatisticLoaded`.
    await postMatch.load(async (eventId) => {
      const answer = await getBetlineMatchStatistics(
        getApiClient(),
        ({ queries }) => queries.betLine.getMatchStatistics,
        { options: { eventId } },
        { silent },
      )
      // A late answer for an earlier event must not end the hurry. A request that throws does not
      // get here, so the short interval stays.
      if (eventId === expectedStatisticId.value) isBackgroundRequestPriorityIncreased.value = false
      return answer
    }, false)
  }

  async function fetchStandings(silent: boolean): Promise<void> {
    if (!isSportEventStatisticEnabled.value) return
    await standings.load(async (eventId) => copyStandings(await fetchLeagueStandings({ eventId }, { silent })), null)
  }

  const postMatchPart = useRefreshPart('postMatchStatistics', {
    updateInterval,
    load: fetchPostMatchStatistics,
    // A report without a match date is not refreshed. One that is exactly 86,400,000 ms old still
    // is, one millisecond more and it is left alone.
    canStillChange() {
      const matchDate = postMatchStatistics.value?.matchDate
      return isOver(currentLoadedMatchIdentifier.value) && !!matchDate && Date.now() - matchDate <= correctedFor
    },
  })
  const standingsPart = useRefreshPart('standingsStatistic', {
    updateInterval,
    load: fetchStandings,
    // An empty table counts as held, since only null is excluded.
    canStillChange() {
      const match = currentLoadedMatchIdentifier.value
      return !!match && match.betline === BetlineType.Live && standings.answer.value !== null
    },
  })
  const parts = [postMatchPart, standingsPart]

  async function initialRequests(): Promise<void> {
    if (!isSportEventStatisticEnabled.value) return
    // One failed request neither rejects the whole nor cuts short the wait for the others.
    await Promise.allSettled([
      postMatchPart.initialRequests(),
      fetchH2hMatchStatistics(true),
      standingsPart.initialRequests(),
    ])
  }

  async function syncBackgroundRequests(): Promise<void> {
    await Promise.all(parts.map((part) => part.syncBackgroundRequests({ silent: true })))
  }

  async function setBackgroundUpdateEnabled(flag: boolean): Promise<void> {
    await Promise.all(parts.map((part) => part.setBackgroundUpdateEnabled(flag)))
  }

  function setCurrentLoadedMatchIdentifier(event: CurrentMatch): void {
    // Each call with an event makes a new object, so the watcher runs even when nothing differs
    // and has to compare the fields itself. False and null have no id of their own and are filed
    // under the page's event.
    heldMatch.value = event
      ? { match: { id: event.id, status: event.status, betline: event.betline }, eventId: String(event.id) }
      : { match: event, eventId: pageIdentifier.value.sportEventId }
  }

  function clearStatistic(): void {
    heldMatch.value = undefined
    // Clearing also discards the answers still under way, because it marks every request made so
    // far as overtaken.
    for (const answer of [headToHead, postMatch, standings]) answer.clear()
  }

  watch(currentLoadedMatchIdentifier, (match, before) => {
    // Only a change away from a known match matters; one that appears after null or false starts
    // nothing here.
    if (!before || match === null) return
    // The timer reloads only statistics that are held, so the end of a match is the last chance to get the first ones.
    const needsFirstStatistics = isOver(match) && !postMatchStatistics.value
    if (match === false) {
      isBackgroundRequestPriorityIncreased.value = true
      // With a report already held, the shortened timer is enough and no request goes out at once.
      if (!needsFirstStatistics) return
    } else {
      // A refresh needs a new betline or status of the same event, such as Prematch to Live. If
      // the page names another statistic id, the match does not speak for the statistics shown,
      // and nothing happens.
      const isSameEvent = match.id === before.id && match.id === expectedStatisticId.value
      if (!isSameEvent || (match.betline === before.betline && match.status === before.status)) return
    }
    // A part marks every finished load as an update, even a failed one or one that found no
    // report, so the sync could otherwise take it for fresh.
    if (needsFirstStatistics) postMatchPart.invalidate()
    void syncBackgroundRequests()
  })

  return {
    isSportEventStatisticEnabled,
    pageIdentifier,
    currentLoadedMatchIdentifier,
    expectedStatisticId,
    isBackgroundRequestPriorityIncreased,
    sportlineEventStatisticUpdateInterval: updateInterval,

    betlineMatchStatistics: headToHead.answer,
    betlinePostMatchStatistics,
    betlineLeagueStandings: standings.answer,
    hasMatchStatistic: computed(() => isOfExpectedEvent(headToHead.answer.value)),
    hasPostMatchStatistics: computed(() => isOfExpectedEvent(postMatchStatistics.value)),
    isPostMatchStatisticLoaded: computed(
      () => !isSportEventStatisticEnabled.value || betlinePostMatchStatistics.value !== null,
    ),
    confrontationBlocks: computed(() => buildConfrontationBlocks(postMatchStatistics.value?.periods ?? null)),
    statisticSportFamily: computed(
      () => (postMatchStatistics.value?.family || headToHead.answer.value?.family)?.toLowerCase() || null,
    ),

    setPageIdentifier,
    setCurrentLoadedMatchIdentifier,
    setBetlinePostMatchStatistics: postMatch.set,
    // Both setters file the answer under the id expected at the time of the call, so the page
    // identifier must be right by then.
    setBetlineLeagueStandings: (answer: LeagueStandings | null) => standings.set(copyStandings(answer)),
    clearStatistic,
    initialRequests,
    syncBackgroundRequests,
    setBackgroundUpdateEnabled,
  }
})
