import { openSocket } from '@/device/phone'
import { subscriptionDocuments, type SubscriptionMessages } from '../../generated/subscriptions'
import { getAppOriginContext } from '../addresses'
import { conditions } from './conditions'
import { createSubscriptions, type Subscriptions } from './subscriptions'

export function openSubscriptions(): Subscriptions<SubscriptionMessages> {
  return createSubscriptions(() => conditions.value, {
    documents: subscriptionDocuments,
    openSocket() {
      // Read for each connection: the application may have moved to another domain.
      const server = getAppOriginContext()
      return openSocket(`${server.isHttps() ? 'wss' : 'ws'}://${server.getHost()}/subscriptions`)
    },
    // As if nobody had caught it: the application shows such failures.
    report: (failure) => void Promise.reject(failure),
  })
}
