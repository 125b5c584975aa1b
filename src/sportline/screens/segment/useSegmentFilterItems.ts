/*
 * Turns the groups of a segment page into the items of its filter strip, as a computed list that
 * follows the props. One helper joins a group with its look, link and click handler and returns a
 * list of one item or none, so an absent tab drops out when the lists are spread together. The
 * caller supplies the links, the looks of the sports or disciplines and the reaction to a click.
 */
import { useI18n } from '@/core/app/i18n'
import type { PageLink } from '@/sportline/data'
import { IconName, Tag } from '@/ui-kit/enums'
import VIcon from '@/ui-kit/icons/VIcon.vue'
import { computed } from 'vue'
import type { FilterItem } from '../filters/filterItem'
import type { FilterChange, SegmentElement, SegmentGroup } from './segmentGroup'

export interface SegmentFilterProps<Element extends SegmentElement> {
  totalCount: number
  allGroup: SegmentGroup
  favoriteGroup: SegmentGroup | null
  streamGroup: SegmentGroup | null
  groups: readonly SegmentGroup<Element>[]
}

type Look = Pick<FilterItem, 'name' | 'icon' | 'class'>

interface SegmentFilterOptions<Element> {
  /**
   * Called without a tab, it has to give the link for all events.
   */
  resolveLink: (tab?: { urlName: string }) => PageLink
  getLook: (element: Element) => Look
  onChange: (change: FilterChange) => void
}

/** The items of a segment page's filter strip: all events, favourites, streams, then its sports or disciplines. */
export function useSegmentFilterItems<Element extends SegmentElement>(
  props: Readonly<SegmentFilterProps<Element>>,
  { resolveLink, getLook, onChange }: SegmentFilterOptions<Element>,
) {
  const { $t } = useI18n()

  function toItem(group: SegmentGroup | null, look: Look): FilterItem[] {
    if (!group) return []
    const { key, isActive, transitionId } = group
    // The tab of all events is known by identity, not by its key, so `props.allGroup` itself must
    // be passed in. The others are linked by their filter.
    const to = group === props.allGroup ? resolveLink() : resolveLink({ urlName: transitionId })
    return [{ ...look, key, isActive, transitionId, to, onClick: () => onChange({ group, to }) }]
  }

  // A group without a `filterElement` gets no item, since there is nothing to take its look from.
  return computed(() => [
    ...toItem(props.allGroup, {
      name: $t('DUV2_SPORTS_QUICKFILTERS_ALL_MATHES'),
      class: 'sport-event-list-filter__item--all',
      icon: { is: Tag.SPAN, text: String(props.totalCount), class: 'sport-event-list-filter__item-icon--all' },
    }),
    ...toItem(props.favoriteGroup, {
      name: $t('DUV2_SPORT_EVENTS_FILTER_FAVORITE'),
      icon: { is: VIcon, props: { name: IconName.STAR_ALT }, class: 'sport-event-list-filter__item-icon--fav-live' },
    }),
    ...toItem(props.streamGroup, {
      name: $t('DUV2_SPORT_EVENTS_FILTER_STREAM'),
      icon: { is: VIcon, props: { name: IconName.STREAM }, class: 'sport-event-list-filter__item-stream' },
    }),
    ...props.groups.flatMap((group) => (group.filterElement ? toItem(group, getLook(group.filterElement)) : [])),
  ])
}
