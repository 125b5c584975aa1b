import type { HistoryRequest } from './records'

/**
 * The rows of one list, joined from pages. The server counts pages from its newest operation, so every new operation
 * pushes all pages on by one row while the customer is reading.
 */
export interface PagedRows {
  /** Each `rootTxId` once, in the server's order. */
  readonly entries: readonly string[]
  /** How many of the server's rows have been passed: more than are held, once new operations have come on top. */
  readonly passed: number
  readonly isLastPage: boolean
  /** The last row of the previous page, if that page had nothing new. */
  readonly stuckAt?: string | undefined
}

export const noRows: PagedRows = { entries: [], passed: 0, isLastPage: false }

/** All pages of a list share it. */
export const filterKeyOf = ({ filter, dateRange, dateType, rows }: HistoryRequest) =>
  [filter, dateRange, dateType, rows].join('_')

export const nextPageOf = ({ passed }: PagedRows, rows: number) => Math.floor(passed / rows)

export function mergePage(
  held: PagedRows,
  { page, rows }: Pick<HistoryRequest, 'page' | 'rows'>,
  ids: readonly string[],
): PagedRows {
  if (page === 0) return mergeFirstPage(held, rows, ids)
  // The list was cut while this page was on its way: it would leave a hole.
  if (page > nextPageOf(held, rows)) return held

  const known = new Set(held.entries)
  // Operations that are newer than the first row have no place at the end.
  const older = ids.slice(ids.findIndex((id) => id === held.entries[0]) + 1)
  const added = [...new Set(older)].filter((id) => !known.has(id))
  // A page of new operations makes one page without anything new. The same page again is a server that does not page.
  const stuckAt = added.length === 0 ? ids.at(-1) : undefined
  return {
    entries: [...held.entries, ...added],
    passed: Math.max(held.passed, page * rows + ids.length),
    isLastPage: ids.length < rows || (stuckAt !== undefined && stuckAt === held.stuckAt),
    stuckAt,
  }
}

/** While the top of the list is the same, the customer keeps the pages that were loaded below it. */
function mergeFirstPage(held: PagedRows, rows: number, ids: readonly string[]): PagedRows {
  const isShort = ids.length < rows
  const isSameTop = !isShort && held.entries.some((id) => id === ids[0])
  const seam = isSameTop ? held.entries.findIndex((id) => id === ids.at(-1)) : -1
  const entries = [...new Set(seam < 0 ? ids : [...ids, ...held.entries.slice(seam + 1)])]
  return { entries, passed: Math.max(entries.length, ids.length), isLastPage: seam < 0 ? isShort : held.isLastPage }
}

export function cutRows(held: PagedRows, length: number): PagedRows {
  const entries = held.entries.slice(0, length)
  return { entries, passed: entries.length, isLastPage: false }
}

/** For a row that has left the server's list too, so that the later ones have moved up. */
export function withoutRow(held: PagedRows, id: string): PagedRows {
  if (!held.entries.includes(id)) return held
  return { ...held, entries: held.entries.filter((entry) => entry !== id), passed: held.passed - 1 }
}
