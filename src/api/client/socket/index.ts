import { subscriptionDocuments, type SubscriptionMessages } from '../../generated/subscriptions'
import { openSocket } from '@/device/phone'
import { shallowRef } from 'vue'
import { getAppOriginContext } from '../addresses'
import { createSubscriptions, type SubscriptionConditions, type Subscriptions } from './subscriptions'

const conditions = shallowRef<SubscriptionConditions>()
let subscriptions: Subscriptions<SubscriptionMessages> | undefined

/** The start of the application tells here what only its stores know. Until then nothing is subscribed. */
export function setSubscriptionConditions(given: SubscriptionConditions): void {
  conditions.value = given
}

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
