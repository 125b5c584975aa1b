import { computed, shallowRef, toValue, type MaybeRefOrGetter } from 'vue'
import type { SelectOption } from './selectProps'

interface SelectOptionsSettings {
  options: MaybeRefOrGetter<readonly SelectOption[] | undefined>
  /** Filters by the search text; without one, the chosen option stands first. */
  enableSearch: MaybeRefOrGetter<boolean>
  /** Only in lists without a search. */
  hideSelectedOption?: MaybeRefOrGetter<boolean>
  searchQuery: MaybeRefOrGetter<string>
  selectedValue: MaybeRefOrGetter<string | undefined>
  itemsPerPage?: MaybeRefOrGetter<number | undefined>
}

const defaultPageSize = 20

/** The earlier the text stands in a label, the higher the option. */
function search(options: readonly SelectOption[], query: string): SelectOption[] {
  const wanted = query.toLowerCase()
  return options
    .map((option) => ({ option, place: option.label.toLowerCase().indexOf(wanted) }))
    .filter(({ place }) => place >= 0)
    .sort((one, other) => one.place - other.place)
    .map(({ option }) => option)
}

/** Which options a list shows, in which order, and how many of them are drawn so far. */
export function useSelectOptions(settings: SelectOptionsSettings) {
  const page = shallowRef(1)
  const pageSize = () => toValue(settings.itemsPerPage) || defaultPageSize

  const allPossibleOptions = computed((): readonly SelectOption[] => {
    const options = toValue(settings.options) ?? []
    const selectedValue = toValue(settings.selectedValue)
    if (!toValue(settings.enableSearch)) {
      return toValue(settings.hideSelectedOption) ? options.filter(({ value }) => value !== selectedValue) : options
    }
    const query = toValue(settings.searchQuery)
    if (query) return search(options, query)
    const chosen = selectedValue ? options.find(({ value }) => value === selectedValue) : undefined
    return chosen ? [chosen, ...options.filter((option) => option !== chosen)] : options
  })
  const optionsToRender = computed(() => allPossibleOptions.value.slice(0, page.value * pageSize()))

  function renderMoreItems() {
    if (optionsToRender.value.length < allPossibleOptions.value.length) page.value += 1
  }

  function resetPagination() {
    page.value = 1
  }

  function setPaginationToReachIndex(index: number) {
    page.value = Math.max(page.value, Math.floor(index / pageSize()) + 1)
  }

  return { allPossibleOptions, optionsToRender, renderMoreItems, resetPagination, setPaginationToReachIndex }
}
