// The heights of the style sheets, each with the gap below it.
const gap = 2
const headline = 40 + gap
const outrightsTitle = 44 + gap
/** With one line for each of its texts, which are 60 px high and grow with the phone's text size. */
const outrightRow = `max(${76 + gap}px, ${16 + gap}px + 7.5ch)`
const closedContent = 1

export interface LeagueShape {
  hasHeadline: boolean
  isCollapsed: boolean
  rows: number
  hasOutrightsTitle: boolean
  outrights: number
}

/** The height of a league block as a CSS length, for its empty box. The height of a row depends on the screen. */
export function getLeagueHeight({ hasHeadline, isCollapsed, rows, hasOutrightsTitle, outrights }: LeagueShape): string {
  const head = hasHeadline ? headline : 0
  if (isCollapsed) return `${head + closedContent}px`
  const title = hasOutrightsTitle ? outrightsTitle : 0
  // The last row has no gap below it.
  const gaps = rows * gap - (rows + outrights > 0 ? gap : 0)
  return `calc(${rows} * var(--event-row-height) + ${outrights} * ${outrightRow} + ${head + title + gaps}px)`
}
