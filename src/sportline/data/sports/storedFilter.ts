/*
 * Keeps a logged-in customer's list filter in local storage as JSON, and gives it back only while
 * it has the right shape and its custom range has not ended. The kick-off period is the one field
 * in which the current filter can override the stored one.
 */
import { useIsLoggedIn } from '@/core/app/stores/session'
import { JsonUtils } from '@/core/async'
import { useLocalStorageManager } from '@/core/storage'
import { isSportsListFilter } from '../records/guards'
import { defaultSportsListFilter } from '../records/listFilter'
import type { SportsListFilter } from '../records/types'
import { hasCustomRangeEnded } from './kickoffFilter'

const storageKey = 'customerDateTimeFilter'

/** A guest's filter is neither written nor read. */
export function saveCustomerFilter(filter: SportsListFilter): void {
  if (useIsLoggedIn().isLoggedIn.value) useLocalStorageManager().setItem(storageKey, JSON.stringify(filter))
}

/** A period that was chosen since the start wins over the stored one. */
export function loadCustomerFilter({ activeKickoffPeriod }: SportsListFilter): SportsListFilter | undefined {
  // For a guest this is false and the storage is not touched; the value falls through to the guard
  // below.
  const text = useIsLoggedIn().isLoggedIn.value && useLocalStorageManager().getItem(storageKey)
  const stored = text && JsonUtils.parse(text)
  if (!isSportsListFilter(stored) || hasCustomRangeEnded(stored, Date.now())) return undefined
  // A period still at its default hands back the stored filter whole; any other replaces just that
  // field.
  return activeKickoffPeriod === defaultSportsListFilter.activeKickoffPeriod
    ? stored
    : { ...stored, activeKickoffPeriod }
}
