import { Deferred } from '@/core/async'
import { shallowRef } from 'vue'

/** What the subscriptions must know of the application; both are read again whenever they change. */
export interface SubscriptionConditions {
  isLoggedIn(): boolean
  /** The switch of the whole socket. */
  isEnabled(): boolean
}

export const conditions = shallowRef<SubscriptionConditions>()
export const conditionsAreSet = new Deferred()

/**
 * Start-up tells here what only its stores know, once the first screen stands. Until then nothing is subscribed, and
 * the code that subscribes is not loaded.
 */
export function provideSubscriptionConditions(given: SubscriptionConditions): void {
  conditions.value = given
  conditionsAreSet.resolve()
}
