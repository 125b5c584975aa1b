/*
 * Hands out three subscribing functions at once and leaves the real work until one of them is
 * first called. That call waits for the conditions, loads the module in the background and creates
 * the subscriptions; later calls share the same instance.
 */
import { loadInBackground } from '@/core/async'
import type { SubscriptionMessages } from '../../generated/subscriptions'
import { conditionsAreSet } from './conditions'
import type { Subscribe, Subscriptions } from './subscriptions'

let opening: Promise<Subscriptions<SubscriptionMessages>> | undefined

async function open(): Promise<Subscriptions<SubscriptionMessages>> {
  await conditionsAreSet.promise
  const { openSubscriptions } = await loadInBackground(() => import('./openSubscriptions'))
  return openSubscriptions()
}

const later =
  (kind: keyof Subscriptions<SubscriptionMessages>): Subscribe<SubscriptionMessages> =>
  async (subscription) => {
    // `??=` stores the promise before it is awaited, so calls made meanwhile cannot start a second
    // `open()`.
    const subscriptions = await (opening ??= open())
    subscriptions[kind](subscription)
  }

const subscriptions: Subscriptions<SubscriptionMessages> = {
  subscribe: later('subscribe'),
  subscribeAuthorized: later('subscribeAuthorized'),
  subscribeAnonymous: later('subscribeAnonymous'),
}

/** For stores whose data the server pushes. */
export function useWebSocketSubscriptions(): Subscriptions<SubscriptionMessages> {
  return subscriptions
}
