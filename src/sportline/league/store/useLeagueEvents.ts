import { RequestOrder } from '@/core/async'
import {
  getSportlineApiService,
  sharedComputed,
  SportEventsListBuilder,
  toHeldResponse,
  usePriceExpiry,
  useSportEventsStorage,
  useSportlineEventsChangesListeners,
  useSportlineSettingsStore,
  withLockedPrices,
  type SportElement,
  type SportEventsResponse,
  type SyncOptions,
} from '@/sportline/data'
import { computed, shallowRef, watch, type Ref } from 'vue'
import { rangeOfFilter, splitByKickoff } from './kickoffSplit'
import type { LeagueLoadingConfig } from './types'
import { useLeaguePart } from './useLeaguePart'

export function useLeagueEvents(config: Readonly<Ref<LeagueLoadingConfig>>) {
  const settings = useSportlineSettingsStore()
  /** False: the league could not be loaded. */
  const rawEventsResponse = shallowRef<SportEventsResponse | null | false>(null)
  const answeredLeagueId = shallowRef<string | null>(null)
  const isLoadingIndicatorShown = shallowRef(false)

  const leagueId = computed(() => config.value.leagueId)
  const updateInterval = computed(() => settings.sportLineUpdateInterval)
  const order = new RequestOrder()
  const part = useLeaguePart({ leagueEvents }, { updateInterval, leagueId })
  const { isExpired, hasFailed, renewPrices } = usePriceExpiry(updateInterval, () => {
    part.lastUpdate.invalidate()
    getSportlineApiService().separatePriceRequests()
  })

  /** What is held, an answer or a failure, is of the league that is open. */
  const isAnswered = computed(() => answeredLeagueId.value === leagueId.value)

  // One step from answer to split tree, so that "now" moves on with every answer, also with an unchanged one.
  const sportElement = sharedComputed<SportElement | null>(() => {
    const held = rawEventsResponse.value
    if (!held || String(held.events[0]?.league.id) !== leagueId.value) return null
    const shown = isExpired.value ? withLockedPrices(held) : held
    const [sport] = new SportEventsListBuilder(shown, settings.parseSportlineSettings).build()
    const { filter } = config.value
    return sport && filter ? splitByKickoff(sport, filter, rangeOfFilter(filter)) : (sport ?? null)
  })

  async function leagueEvents({ silent }: SyncOptions): Promise<void> {
    const id = leagueId.value
    if (!id) return
    const vTag = isAnswered.value && rawEventsResponse.value ? rawEventsResponse.value.vtag : undefined
    isLoadingIndicatorShown.value = !isAnswered.value

    await renewPrices(async () => {
      const request = getSportlineApiService().loadLeagueEvents({ leagueId: id, vTag, silent })
      const answer = await order.newestOnly(request).catch((error: unknown) => {
        if (!isAnswered.value || !rawEventsResponse.value) keep(id, false)
        throw error
      })
      if (!answer) return false
      const response = toHeldResponse(answer)
      keep(id, response)
      part.lastUpdate.update()
      return void useSportEventsStorage().actions.updateDataInStorageByResponse({ response })
    })
  }

  function keep(id: string | null, response: SportEventsResponse | null | false): void {
    rawEventsResponse.value = response
    answeredLeagueId.value = id
    isLoadingIndicatorShown.value = false
  }

  watch(leagueId, () => order.dropAll(), { flush: 'sync' })
  useSportlineEventsChangesListeners({
    getResponse: () => rawEventsResponse.value,
    setResponse: (changed: SportEventsResponse) => (rawEventsResponse.value = changed),
  }).onInit()

  return {
    part,
    rawEventsResponse,
    isLoadingIndicatorShown,
    isAnswered,
    hasFailed,
    sportElement,
    clearEventsResponse: () => keep(null, null),
  }
}
