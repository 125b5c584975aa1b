import { isRef, type InjectionKey, type Ref } from 'vue'
import { isObject } from '@/core/guards'

/** What a list tells the accordion rows inside it. */
export interface ListAccordionState {
  /** The one open row, unless the rows are independent. */
  openItem: Ref<string | null>
  independentItems: boolean
  updateOpenItem: (id: string | null) => void
}

export const accordionStateKey: InjectionKey<ListAccordionState> = Symbol('accordion state')

export function isListAccordionState(value: unknown): value is ListAccordionState {
  if (!isObject(value)) return false
  const { openItem, independentItems, updateOpenItem } = value
  return (
    isRef(openItem) &&
    (openItem.value === null || typeof openItem.value === 'string') &&
    typeof independentItems === 'boolean' &&
    typeof updateOpenItem === 'function'
  )
}
