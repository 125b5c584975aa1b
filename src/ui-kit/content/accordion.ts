import { reactive } from 'vue'
import { IconName, IconSize, Tag } from '../enums'
import type { TwoStateIndicatorConfig, VIconProps } from '../icons/VIconProps'

/** Whether there is a mark for open and closed, and which: one icon record for both states, or one for each. */
export type AccordionIndicator = boolean | TwoStateIndicatorConfig | VIconProps

/** What an accordion tells its items. */
export interface AccordionSharedState {
  /** The one open item, unless the items are independent. */
  openItem: unknown
  panels: boolean
  indicators: AccordionIndicator
  independentItems: boolean
  /** Items are open as their owner says; taps are only reported. */
  controlled: boolean
  parentTag: string
}

export const accordionSharedState = 'accordionSharedState'

export const createAccordionState = (): AccordionSharedState =>
  reactive({
    openItem: null,
    panels: false,
    indicators: true,
    independentItems: false,
    controlled: false,
    parentTag: Tag.SECTION,
  })

function findPair(indicator: AccordionIndicator): TwoStateIndicatorConfig | undefined {
  if (Array.isArray(indicator)) return indicator.length === 2 ? indicator : undefined
  if (typeof indicator !== 'object') return undefined
  return [
    { ...indicator, name: IconName.EXPAND_DOWN },
    { ...indicator, name: IconName.EXPAND_UP },
  ]
}

/** The icon that tells whether an item is open; the item's wish comes before that of its accordion. */
export function findIndicator(
  ofItem: AccordionIndicator,
  ofAccordion: AccordionIndicator,
  isOpen: boolean,
): VIconProps | undefined {
  if (!ofItem || !ofAccordion) return undefined
  const [closed, open] = findPair(ofItem) ?? findPair(ofAccordion) ?? findPair({ size: IconSize.SIZE_16 })!
  return isOpen ? open : closed
}

/** How an item and its parts are marked up inside a list, a section or a definition list. */
export function findItemTags(parentTag: string, ownTag: string): { item: string; header: string; content: string } {
  if (parentTag === Tag.DL) return { item: Tag.DIV, header: Tag.DT, content: Tag.DD }
  const item = parentTag === Tag.OL || parentTag === Tag.UL ? Tag.LI : parentTag === Tag.SECTION ? Tag.ARTICLE : ownTag
  return { item, header: Tag.DIV, content: Tag.DIV }
}
