import { CustomFilter, SportFilterKind, type Sport } from '@/sportline/data'
import { IconSize, type Tag } from '@/ui-kit/enums'
import SportIcon from '@/ui-kit/icons/SportIcon.vue'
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

export function getSportLook({ name, representation: { family } }: Sport): Pick<FilterItem, 'name' | 'icon'> {
  // The family is the server's text: with a blank in it, it would bring classes of its own.
  const modifier = /^[a-z\d-]+$/i.test(family)
    ? `sport-event-list-filter__item-icon--${family.toLowerCase()}`
    : undefined
  return { name, icon: { is: SportIcon, props: { sportName: family, size: IconSize.SIZE_16 }, class: modifier } }
}

export function getFilterKind(key: string): SportFilterKind {
  return Object.values<string>(CustomFilter).includes(key) ? SportFilterKind.CUSTOM : SportFilterKind.SPORT
}
