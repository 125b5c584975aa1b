import { CustomFilter, SportFilterKind } from '@/sportline/data'
import type { Tag } from '@/ui-kit/enums'
import type { Component } from 'vue'
import type { RouteLocationRaw } from 'vue-router'

export interface FilterItem {
  key: string
  name: string
  isActive: boolean
  /** Further classes; the strip marks the active item by itself. */
  class?: string | undefined
  /** What stands above the name: a component with its properties, or a plain tag with a text. */
  icon: { is: Component | Tag; props?: object | undefined; class?: string | undefined; text?: string | undefined }
  /** Only the link's address: the route changes through `onClick`. */
  to: RouteLocationRaw
  onClick: (item: FilterItem, index: number) => void
  /** On pages that fade between filters: the filter that the item stands for. */
  transitionId?: string | undefined
}

export function getFilterKind(key: string): SportFilterKind {
  return Object.values<string>(CustomFilter).includes(key) ? SportFilterKind.CUSTOM : SportFilterKind.SPORT
}
