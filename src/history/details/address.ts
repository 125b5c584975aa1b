/*
 * Translates between an operation of the history and the address of its details page. Towards the
 * URL, group and account type are put in lower case; from the URL, they are matched against the
 * enums again, so that no unknown value gets into a key.
 */
import { AccountHistoryObjectType, HistoryAccountType } from '@/api'
import { RouteName } from '@/core/routing'
import type { RouteLocationNamedRaw, RouteParams } from 'vue-router'
import { operationKeyOf, type HistoryListItem, type OperationKey } from '../records'

/**
 * Searches the values, not the property names: "constructor", which every object inherits, finds
 * nothing.
 */
const memberOf = <Member extends string>(members: Readonly<Record<string, Member>>, text: unknown) =>
  Object.values(members).find((member) => member === String(text).toUpperCase())

/** The operation that the parameters of the details route name, in any letter case. */
export function readOperationKey(params: RouteParams): OperationKey | undefined {
  const id = String(params['id'] ?? '')
  const group = memberOf(AccountHistoryObjectType, params['group'])
  const accountType = memberOf(HistoryAccountType, params['accountType'])
  // An unknown account type is merely left out, while a missing id or an unknown group leaves no
  // key at all.
  return id && group ? { id, group, ...(accountType && { accountType }) } : undefined
}

export function detailsRouteOf(item: HistoryListItem): RouteLocationNamedRaw | undefined {
  const key = operationKeyOf(item)
  if (!key || item.cardOrder) return undefined
  const { id, group, accountType } = key
  return {
    name: RouteName.CUSTOMER_HISTORY_TRANSACTION_DETAILS,
    params: { id, group: group.toLowerCase(), ...(accountType && { accountType: accountType.toLowerCase() }) },
  }
}
