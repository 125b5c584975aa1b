import { nextTick, watch, type WatchSource } from 'vue'

/** Fields whose errors came (true) or went within this turn. */
const changed = new Map<Element, boolean>()

const byPlace = (one: Element, other: Element) =>
  one.compareDocumentPosition(other) & Node.DOCUMENT_POSITION_FOLLOWING ? -1 : 1

function showFirst() {
  const wrong = [...changed].filter(([, hasError]) => hasError)
  const [first] = (wrong.length > 0 ? wrong : [...changed]).map(([field]) => field).sort(byPlace)
  changed.clear()
  first?.scrollIntoView({ block: 'center' })
}

/** Of all fields that are named within one turn, the first wrong one is brought into view. */
export function askToShowField(field: Element, isWrong: boolean): void {
  if (changed.size === 0) void nextTick(showFirst)
  changed.set(field, isWrong)
}

const isTypedInElsewhere = (field: Element) =>
  Boolean(document.activeElement?.matches('input, textarea, select')) && !field.contains(document.activeElement)

/** Brings a field into view when its error comes or goes; of several wrong fields of a refused form, the first one. */
export function useErrorInView(hasError: WatchSource<boolean>, getField: () => Element | null | undefined) {
  watch(
    hasError,
    (isWrong) => {
      const field = getField()
      // Forms clear their errors while the customer types: the page must stay where that happens.
      if (!field || (!isWrong && isTypedInElsewhere(field))) return
      askToShowField(field, isWrong)
    },
    { flush: 'post' },
  )
}
