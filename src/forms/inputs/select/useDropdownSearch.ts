import { shallowRef } from 'vue'
import type { VInputInputEvent } from '../../core/events'

/** The search text of a list. */
export function useDropdownSearch() {
  const dropdownSearchInput = shallowRef<HTMLInputElement | null>(null)
  const searchQuery = shallowRef('')

  function handleSearchInput({ target }: VInputInputEvent | Event) {
    searchQuery.value = (target as VInputInputEvent['target']).value
  }

  function clearSearchQuery() {
    searchQuery.value = ''
  }

  return {
    dropdownSearchInput,
    searchQuery,
    handleSearchInput,
    clearSearchQuery,
    focusOnDropdownInput: () => dropdownSearchInput.value?.focus(),
  }
}
