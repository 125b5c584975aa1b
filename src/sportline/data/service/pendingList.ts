import type { DateTimeRange } from '../records/types'
import type { BetlineType } from '../wire/enums'

/** Calls with equal keys share one request. `silent` is no part of it: a later caller gets the first one's. */
export interface ApiPendingKey {
  filter?: DateTimeRange | undefined
  leagueId?: string | number | undefined
  vTag?: string | undefined
  betlines?: readonly BetlineType[] | undefined
}

interface ApiPending<Answer> extends ApiPendingKey {
  request: Promise<Answer>
}

function isSameKey(a: ApiPendingKey, b: ApiPendingKey): boolean {
  return (
    a.filter?.from === b.filter?.from &&
    a.filter?.to === b.filter?.to &&
    a.leagueId === b.leagueId &&
    a.vTag === b.vTag &&
    (a.betlines ?? []).join() === (b.betlines ?? []).join()
  )
}

/** The requests of one kind that are under way. */
export function createApiPendingList<Answer>() {
  const entries: ApiPending<Answer>[] = []

  function getApiPendingIndexForFilter(key: ApiPendingKey): number {
    return entries.findIndex((entry) => isSameKey(entry, key))
  }

  function getApiPendingByIndex(index: number): ApiPending<Answer> {
    const entry = entries[index]
    if (!entry) throw new Error('Api pending is not exist')
    return entry
  }

  function addApiPending(entry: ApiPending<Answer>): void {
    entries.push(entry)
  }

  function removeApiPendingForFilter(key: ApiPendingKey): void {
    const index = getApiPendingIndexForFilter(key)
    if (index >= 0) entries.splice(index, 1)
  }

  /** The entry is gone before any caller hears of the outcome, so whoever asks again sends a new request. */
  function joinOrStart(key: ApiPendingKey, start: () => Promise<Answer>): Promise<Answer> {
    const index = getApiPendingIndexForFilter(key)
    if (index >= 0) return getApiPendingByIndex(index).request
    const request = start().finally(() => removeApiPendingForFilter(key))
    addApiPending({ ...key, request })
    return request
  }

  return { getApiPendingIndexForFilter, getApiPendingByIndex, addApiPending, removeApiPendingForFilter, joinOrStart }
}
