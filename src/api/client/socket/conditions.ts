import { shallowRef } from 'vue'

/** What the subscriptions must know of the application; both are read again whenever they change. */
export interface SubscriptionConditions {
  isLoggedIn(): boolean
  /** The switch of the whole socket. */
  isEnabled(): boolean
}

export const conditions = shallowRef<SubscriptionConditions>()

/** The start of the application tells here what only its stores know. Until then nothing is subscribed. */
export function setSubscriptionConditions(given: SubscriptionConditions): void {
  conditions.value = given
}
