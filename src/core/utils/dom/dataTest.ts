import type { DirectiveBinding, ObjectDirective } from 'vue'
import { isObject, isString } from '@/core/guards'

/** Marks an element for the browser tests: `el` names it, every other key adds a detail. */
export interface DataTestValue {
  el: string
  [detail: string]: unknown
}

export function setDataTestAttributes(element: Element, value: unknown): void {
  if (!isObject(value) || !isString(value['el']) || value['el'] === '') return
  for (const [key, detail] of Object.entries(value)) {
    try {
      element.setAttribute(key === 'el' ? 'data-test-el' : `data-test-attr-${key}`, String(detail))
    } catch {
      // Not every key makes the name of an attribute; a mark for tests must not stop the screen from being drawn.
    }
  }
}

const write = (element: Element, { value }: DirectiveBinding<DataTestValue | undefined>) =>
  setDataTestAttributes(element, value)

/** Registered for all components as `v-data-test`. */
export const dataTestDirective: ObjectDirective<Element, DataTestValue | undefined> = {
  beforeMount: write,
  updated: write,
  beforeUnmount: write,
}

declare module 'vue' {
  interface GlobalDirectives {
    vDataTest: typeof dataTestDirective
  }
}

/** The marks of unit tests say something to their reader only; no attribute is written. */
export function useDataTestUnit(): { vDataTestUnit: ObjectDirective<Element, unknown> } {
  return { vDataTestUnit: {} }
}
