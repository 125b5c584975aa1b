/*
 * Holds a list of names in memory and mirrors it in local storage, under a key made from the
 * sport. Another sport brings in its own list, and a toggle writes the whole list back.
 */
import { isArrayOfStrings } from '@/core/guards'
import { localStorageManager } from '@/core/storage'
import { computed, shallowReadonly, shallowRef, watch } from 'vue'

function readNames(key: string): readonly string[] {
  try {
    const names: unknown = JSON.parse(localStorageManager.getItem(key) ?? '[]')
    return isArrayOfStrings(names) ? names : []
  } catch {
    return []
  }
}

/** The names of the groups that the customer has closed, kept for each sport. */
export function useClosedMarketGroups(getSportFamily: () => string | undefined) {
  // Soccer gives `sport-event-group-state-soccer`; a missing or empty family falls under
  // `unknown`.
  const key = computed(() => `sport-event-group-state-${getSportFamily()?.toLowerCase() || 'unknown'}`)
  const names = shallowRef(readNames(key.value))
  watch(key, () => (names.value = readNames(key.value)))

  function toggleMarketGroupClosedStateInTheStorage(name: string): void {
    const others = names.value.filter((closed) => closed !== name)
    // A shorter list means the name was closed and now opens. The array is replaced, not changed
    // in place, since a shallow ref reacts only to a new value.
    names.value = others.length < names.value.length ? others : [...others, name]
    localStorageManager.setItem(key.value, JSON.stringify(names.value))
  }

  return { closedMarketGroups: shallowReadonly(names), toggleMarketGroupClosedStateInTheStorage }
}
