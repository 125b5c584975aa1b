export interface RowLimits {
  /** 0 sets no limit, as for the greatest. */
  rowsMin: number
  rowsMax: number
}

export function limitRows(rows: number, { rowsMin, rowsMax }: RowLimits): number {
  const enough = Math.max(rows, rowsMin)
  return rowsMax === 0 ? enough : Math.min(enough, rowsMax)
}

const pixels = (length: string) => Number.parseInt(length, 10) || 0

/** How many rows the text takes, whatever height the area has now. */
export function countRows(area: HTMLTextAreaElement): number {
  if (!area.value) return 1
  const { paddingTop, paddingBottom, lineHeight } = getComputedStyle(area)
  const frame = area.parentElement
  // The frame keeps its height meanwhile: a page that grows shorter, if only for this moment, would scroll up.
  if (frame) frame.style.height = `${frame.offsetHeight}px`
  area.style.height = '1px'
  const contentHeight = area.scrollHeight - pixels(paddingTop) - pixels(paddingBottom)
  area.style.height = ''
  if (frame) frame.style.height = ''
  const rowHeight = pixels(lineHeight)
  return rowHeight === 0 ? 1 : Math.floor(contentHeight / rowHeight)
}
