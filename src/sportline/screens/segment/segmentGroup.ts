import { CustomFilter, type RegionElement, type SportElement } from '@/sportline/data'
import type { RouteLocationRaw } from 'vue-router'

export enum SegmentGroupType {
  Default = 'default',
  /** Shows the customer's favourites tab in place of event lists. */
  Favorite = 'favorite',
}

/** Sports on the live page, disciplines on the cybersport page. */
export type SegmentElement = SportElement | RegionElement

/** One block of a segment page, with a live part and a coming part; also one tab of its filter strip. */
export interface SegmentGroup<Element extends SegmentElement = SegmentElement> {
  key: string
  type: SegmentGroupType
  /** It belongs to the selected filter. */
  isActive: boolean
  /** It has no live events. */
  isEmpty: boolean
  isEmptyComing: boolean
  /** The filter under which its coming part is shown. */
  transitionId: string
  /** The filters under which its live part is shown. */
  allowedForTransitionIds: readonly string[]
  /** Its coming list is headed by its own name. */
  showComingName?: boolean
  /** The header of the coming events stands before it. */
  doShowTitleComponent?: boolean
  expandKey?: string | null
  isOpenByDefault?: boolean
  filterElement?: Element | undefined
  liveElement?: Element | undefined
  prematchElement?: Element | undefined
}

export interface FilterChange {
  group?: SegmentGroup
  /** Without it, the tab of all events. */
  to?: RouteLocationRaw
}

/** A group that is shown under one filter only. */
export function createGroup(key: string, filter: string, selectedFilter: string): SegmentGroup<never> {
  return {
    key,
    type: SegmentGroupType.Default,
    isActive: selectedFilter === filter,
    isEmpty: false,
    isEmptyComing: false,
    transitionId: filter,
    allowedForTransitionIds: [filter],
  }
}

/** The group of one sport or discipline: its live part is also shown among all events. */
export function createMainGroup<Element extends SegmentElement>(
  { id, urlName }: { id: string; urlName: string },
  elements: Pick<SegmentGroup<Element>, 'filterElement' | 'liveElement' | 'prematchElement'>,
  selectedFilter: string,
): SegmentGroup<Element> {
  const filter = urlName.toLowerCase()
  return {
    ...createGroup(`${id}_${filter}`, filter, selectedFilter),
    ...elements,
    isEmpty: !elements.liveElement?.counters.live,
    isEmptyComing: !elements.prematchElement?.counters.prematch,
    allowedForTransitionIds: [CustomFilter.AllEvents, filter],
  }
}

export function createFavoriteGroup(key: string, selectedFilter: string): SegmentGroup<never> {
  return {
    ...createGroup(key, CustomFilter.MyFavoriteEvents, selectedFilter),
    type: SegmentGroupType.Favorite,
    isEmptyComing: true,
    showComingName: true,
  }
}

export function createStreamGroup<Element extends SegmentElement>(
  key: string,
  element: Element,
  selectedFilter: string,
): SegmentGroup<Element> {
  return {
    ...createGroup(key, CustomFilter.Stream, selectedFilter),
    isEmpty: element.counters.live === 0,
    isEmptyComing: true,
    showComingName: true,
    filterElement: element,
    liveElement: element,
  }
}

/** The block of events that start soon, below all live events. */
export function createComingGroups<Element extends SegmentElement>(
  getKey: (element: Element) => string,
  elements: readonly Element[] | null,
  selectedFilter: string,
): SegmentGroup<Element>[] {
  return (elements ?? []).map((element, index) => ({
    ...createGroup(getKey(element), CustomFilter.AllEvents, selectedFilter),
    isEmptyComing: element.counters.prematch === 0,
    showComingName: true,
    doShowTitleComponent: index === 0,
    filterElement: element,
    prematchElement: element,
  }))
}
