import { sleep } from '@/core/async'
import { logger } from '@/core/logging'
import type { SubscriptionMessages } from '../../generated/subscriptions'
import { conditionsAreSet } from './conditions'
import type { Subscribe, Subscriptions } from './subscriptions'

const pause = 10_000
let opening: Promise<Subscriptions<SubscriptionMessages>> | undefined

/** A lost connection must not cost the customer the news for the rest of the visit. */
async function open(): Promise<Subscriptions<SubscriptionMessages>> {
  await conditionsAreSet.promise
  for (;;) {
    try {
      const { openSubscriptions } = await import('./openSubscriptions')
      return openSubscriptions()
    } catch (error) {
      logger.warn('[WebSocket] The code of the subscriptions has not come', error)
      await sleep(pause)
    }
  }
}

const later =
  (kind: keyof Subscriptions<SubscriptionMessages>): Subscribe<SubscriptionMessages> =>
  async (subscription) => {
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
