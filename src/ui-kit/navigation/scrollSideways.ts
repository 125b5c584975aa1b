/*
 * Scrolls a row to a horizontal position and leaves the vertical one.
 */
import { getScrollBehavior } from '@/core/utils/dom'

export function scrollSideways(row: Element, left: number, isSmooth = false): void {
  row.scrollTo({ left, behavior: getScrollBehavior(isSmooth) })
}
