import { subscriptionDocuments, type SubscriptionMessages } from '../../generated/subscriptions'
import { openSocket } from '@/device/phone'
import { getAppOriginContext } from '../addresses'
import { conditions } from './conditions'
import { createSubscriptions, type Subscriptions } from './subscriptions'

let subscriptions: Subscriptions<SubscriptionMessages> | undefined

/** For stores whose data the server pushes. */
export function useWebSocketSubscriptions(): Subscriptions<SubscriptionMessages> {
  subscriptions ??= createSubscriptions(() => conditions.value, {
    documents: subscriptionDocuments,
    openSocket() {
      // Read for each connection: the application may have moved to another domain.
      const server = getAppOriginContext()
      return openSocket(`${server.isHttps() ? 'wss' : 'ws'}://${server.getHost()}/subscriptions`)
    },
    // As if nobody had caught it: the application shows such failures.
    report: (failure) => void Promise.reject(failure),
  })
  return subscriptions
}
