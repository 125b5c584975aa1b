import type { LeaderBoardPlace } from '@/api'

export interface BoardRow {
  participant: LeaderBoardPlace
  isOwn: boolean
}

/** Several players may share a place, so the login decides wherever the server tells it. */
function isSamePlayer(row: LeaderBoardPlace, own: LeaderBoardPlace): boolean {
  return row.place === own.place && (!row.login || !own.login || row.login === own.login)
}

/** The loaded rows. Until the customer's own is among them it follows the last one. */
export function boardRows(list: readonly LeaderBoardPlace[], own: LeaderBoardPlace | null | undefined): BoardRow[] {
  const ownIndex = own ? list.findIndex((row) => isSamePlayer(row, own)) : -1
  const rows = list.map((participant, index) => ({ participant, isOwn: index === ownIndex }))
  return own?.place && ownIndex < 0 && rows.length > 0 ? [...rows, { participant: own, isOwn: true }] : rows
}
