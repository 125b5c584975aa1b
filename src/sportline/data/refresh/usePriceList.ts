import { RequestOrder, Timer } from '@/core/async'
import { computed, shallowRef, type Ref } from 'vue'
import { useSportEventsStorage } from '../changes/eventsStorage.module'
import { useSportlineEventsChangesListeners } from '../changes/holders'
import { getSportlineApiService } from '../service/SportlineApiService'
import { toHeldResponse } from '../tree/SportEventsResponseUtils'
import type { EventsOrChangesResponse, SportEventsResponse } from '../wire/types'
import type { LastUpdateTracker } from './LastUpdateTracker'
import { usePriceExpiry } from './usePriceExpiry'

interface PriceListOptions<Name extends string> {
  updateInterval: Readonly<Ref<number>>
  /** Has the sync action that loads the list. It is due as soon as the prices are locked. */
  lastUpdate?: LastUpdateTracker<Name>
  syncName?: Name
}

type Ask = (vTag: string | undefined) => Promise<EventsOrChangesResponse | null>

interface HeldList {
  owner: string | null
  response: SportEventsResponse | null
}

/** The same events, with every price locked. */
function withLockedPrices(response: SportEventsResponse): SportEventsResponse {
  return Object.freeze({ ...response, events: response.events.map((event) => ({ ...event, open: false })) })
}

/**
 * A list of events whose prices can be tapped, from the request to what may be shown. A store only says what to ask for,
 * and when: old prices are locked, late answers are dropped, what the slip finds is written into the list, and the line
 * cache gets every answer.
 */
export function usePriceList<Name extends string>({ updateInterval, lastUpdate, syncName }: PriceListOptions<Name>) {
  const held = shallowRef<HeldList>({ owner: null, response: null })
  const order = new RequestOrder()
  let askedFor: string | null = null
  const { isExpired, hasFailed, renewPrices } = usePriceExpiry(updateInterval, () => {
    lastUpdate?.invalidate(syncName)
    getSportlineApiService().separatePriceRequests()
  })

  /**
   * `ask` gets the tag of the list that is held. On a page for one league or region, `owner` is its id: the list of the
   * one before stays until the answer or the failure for this one. Says false when a later load has ended first.
   */
  async function load(ask: Ask, owner = ''): Promise<boolean> {
    if (owner !== askedFor) order.dropAll()
    askedFor = owner
    let isTaken = false
    await renewPrices(async () => {
      const vTag = held.value.owner === owner ? held.value.response?.vtag : undefined
      const answer = await order.newestOnly(ask(vTag)).catch((error: unknown) => {
        if (held.value.owner !== owner) held.value = { owner, response: null }
        throw error
      })
      isTaken = Boolean(answer)
      return answer ? keep(owner, toHeldResponse(answer)) : false
    })
    return isTaken
  }

  function keep(owner: string, response: SportEventsResponse): void {
    held.value = { owner, response }
    lastUpdate?.update(syncName)
    // A task of its own: this one still has the list to draw.
    Timer.setTimeout(() => void useSportEventsStorage().actions.updateDataInStorageByResponse({ response }), 0)
  }

  function clear(): void {
    order.dropAll()
    held.value = { owner: null, response: null }
  }

  useSportlineEventsChangesListeners<SportEventsResponse>({
    getResponse: () => held.value.response,
    setResponse: (response) => (held.value = { ...held.value, response }),
  }).onInit()

  return {
    /** What may be shown. */
    response: computed(() => {
      const { response } = held.value
      return response && isExpired.value ? withLockedPrices(response) : response
    }),
    /** For whom the list is, or the failure to load any. */
    owner: computed(() => held.value.owner),
    isExpired,
    /** The last load has failed. */
    hasFailed,
    load,
    clear,
  }
}
