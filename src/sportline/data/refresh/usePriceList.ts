import { RequestOrder, Timer } from '@/core/async'
import { computed, shallowRef } from 'vue'
import { useSportEventsStorage } from '../changes/eventsStorage.module'
import { useSportlineEventsChangesListeners } from '../changes/holders'
import { toHeldResponse } from '../tree/SportEventsResponseUtils'
import type { EventsOrChangesResponse, SportEventResponse, SportEventsResponse } from '../wire/types'
import type { LastUpdateTracker } from './LastUpdateTracker'
import { usePriceExpiry, withLockedPrices, type PriceExpiryOptions } from './usePriceExpiry'

interface PriceListOptions<Name extends string> extends Omit<PriceExpiryOptions, 'onExpire'> {
  /** Where stores share requests: the next load must not join one that was sent before. */
  separateRequests?: () => void
  /** Has the sync action that loads the list. It is due as soon as the prices are locked. */
  lastUpdate?: LastUpdateTracker<Name>
  syncName?: Name
  /** What is done to an answer before it is held. */
  prepare?: (answer: SportEventsResponse, held: SportEventsResponse | null) => Promise<SportEventsResponse>
  /** The line cache takes only these events of an answer. */
  isCached?: (event: SportEventResponse) => boolean
}

interface Load {
  /** On a page for one league or region its id: the list of the one before stays until this one's load has ended. */
  owner?: string
  /** For an answer that is only a part of the list. */
  merge?: ((held: SportEventsResponse, part: SportEventsResponse) => SportEventsResponse) | undefined
}

interface HeldList {
  owner: string | null
  response: SportEventsResponse | null
}

/**
 * A list of events whose prices can be tapped, from the request to what may be shown. A store only says what to ask for,
 * and when: old prices are locked, late answers are dropped, what the slip finds is written into the list, and the line
 * cache gets every answer.
 */
export function usePriceList<Name extends string>(options: PriceListOptions<Name>) {
  const { lastUpdate, syncName, prepare, isCached } = options
  const storage = useSportEventsStorage()
  const held = shallowRef<HeldList>({ owner: null, response: null })
  const order = new RequestOrder()
  let askedFor: string | null = null
  const { isExpired, hasFailed, renewPrices } = usePriceExpiry({
    updateInterval: options.updateInterval,
    refresh() {
      options.separateRequests?.()
      return options.refresh()
    },
    onExpire() {
      lastUpdate?.invalidate(syncName)
      options.separateRequests?.()
    },
  })

  async function fetchList(request: Promise<EventsOrChangesResponse | null>): Promise<SportEventsResponse | null> {
    const answer = await request
    if (!answer) return null
    const response = toHeldResponse(answer)
    return prepare ? prepare(response, held.value.response) : response
  }

  /** `ask` gets the tag of the list that is held. Says false when a later load has ended first. */
  async function load(
    ask: (vTag: string | undefined) => Promise<EventsOrChangesResponse | null>,
    { owner = '', merge }: Load = {},
  ): Promise<boolean> {
    if (owner !== askedFor) order.dropAll()
    askedFor = owner
    let isTaken = false
    await renewPrices(async () => {
      const vTag = held.value.owner === owner ? held.value.response?.vtag : undefined
      const answer = await order.newestOnly(fetchList(ask(vTag))).catch((error: unknown) => {
        if (held.value.owner !== owner) held.value = { owner, response: null }
        throw error
      })
      isTaken = Boolean(answer)
      return answer ? keep(answer, { owner, merge }) : false
    })
    return isTaken
  }

  function keep(answer: SportEventsResponse, { owner = '', merge }: Load): void {
    const { response: before } = held.value
    held.value = { owner, response: merge && before ? merge(before, answer) : answer }
    if (!merge) lastUpdate?.update(syncName)
    const response = isCached ? { ...answer, events: answer.events.filter(isCached) } : answer
    // A task of its own: this one still has the list to draw.
    Timer.setTimeout(() => void storage.actions.updateDataInStorageByResponse({ response }), 0)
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
    /** The last load since `clear` has failed, and there is nothing to show. */
    hasFailed: computed(() => hasFailed.value && held.value.owner !== null && !held.value.response),
    load,
    clear,
  }
}
