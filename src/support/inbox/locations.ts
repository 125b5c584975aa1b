import { isString, isValidObject } from '@/core/guards'
import { RouteName } from '@/core/routing'
import type { RouteLocationRaw } from 'vue-router'

/** A message as a URL names it. */
export interface MessageParams {
  id: string
  source: string
}

type Named = { id: number | string; source: string }

export const toDetails = ({ id, source }: Named): RouteLocationRaw => ({
  name: RouteName.CUSTOMER_NOTIFICATION_DETAILS,
  params: { id: String(id), source },
})

/** The inbox opens a message that it is handed, so that Back from there leads to the list. */
export const toInbox = (message?: Named): RouteLocationRaw => ({
  name: RouteName.CUSTOMER_NOTIFICATIONS,
  state: { message: message ? { id: String(message.id), source: message.source } : null },
})

/** Gives it once: left in the history, it would open again on the way back. */
export function takeHandedOverMessage(): MessageParams | undefined {
  const state = (history.state ?? {}) as { message?: unknown }
  if (!isValidObject(state.message, { id: isString, source: isString }, { silent: true })) return undefined
  // Null, since the router fills what is missing from its own copy of the state.
  history.replaceState({ ...state, message: null }, '')
  return state.message
}
