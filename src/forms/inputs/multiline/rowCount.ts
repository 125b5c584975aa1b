import { clampToRange, getComputedStyleNumber } from '../../core/values/field'

export interface RowLimits {
  /** 0 sets no limit, as for the greatest. */
  rowsMin: number
  rowsMax: number
}

export const limitRows = (rows: number, { rowsMin, rowsMax }: RowLimits) => clampToRange(rows, rowsMax, rowsMin)

/** How many rows the text takes, whatever height the area has now. */
export function countRows(area: HTMLTextAreaElement): number {
  if (!area.value) return 1
  const style = getComputedStyle(area)
  const pixels = (property: string) => getComputedStyleNumber(style, property)
  const frame = area.parentElement
  // The frame keeps its height meanwhile: a page that grows shorter, if only for this moment, would scroll up.
  if (frame) frame.style.height = `${frame.offsetHeight}px`
  area.style.height = '1px'
  const contentHeight = area.scrollHeight - pixels('padding-top') - pixels('padding-bottom')
  area.style.height = ''
  if (frame) frame.style.height = ''
  const rowHeight = pixels('line-height')
  return rowHeight === 0 ? 1 : Math.floor(contentHeight / rowHeight)
}
