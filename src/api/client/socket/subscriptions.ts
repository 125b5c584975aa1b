/*
 * Collects what stores want to have pushed and keeps one connection informed of it. Each
 * registration derives from the login, the conditions and its own switch whether it is wanted. A
 * watcher hands the wanted requests to the connection, and messages come back by name to the
 * registrations that want them.
 */
import { logger } from '@/core/logging'
import { computed, effectScope, shallowReactive, toValue, watch, type ComputedRef, type MaybeRefOrGetter } from 'vue'
import type { SubscriptionConditions } from './conditions'
import { SubscriptionConnection, type MessageSocket, type SubscriptionRequest } from './connection'
import { startPolling, type SubscriptionPolling } from './polling'

export interface Subscription<Messages, Method extends keyof Messages> {
  method: Method
  onMessage(data: Pick<Messages, Method>): void
  variables?: Readonly<Record<string, unknown>> | undefined
  isEnabled?: MaybeRefOrGetter<boolean> | undefined
  polling?: SubscriptionPolling | undefined
}

export type Subscribe<Messages> = <Method extends keyof Messages>(subscription: Subscription<Messages, Method>) => void

export interface Subscriptions<Messages> {
  /** For everybody. A registration lasts as long as the application. */
  subscribe: Subscribe<Messages>
  /** Only while a customer is logged in. */
  subscribeAuthorized: Subscribe<Messages>
  /** Only while nobody is logged in. */
  subscribeAnonymous: Subscribe<Messages>
}

interface Registration {
  readonly name: string
  readonly request: SubscriptionRequest
  readonly isWanted: ComputedRef<boolean>
  receive(data: unknown): void
}

export interface SubscriptionOptions<Messages> {
  documents: Readonly<Record<keyof Messages, string>>
  openSocket(): MessageSocket
  /** Hands a failure on to the application. */
  report(error: unknown): void
}

/** Registers stores for pushed data and lets them poll whenever nothing is pushed. */
export function createSubscriptions<Messages>(
  getConditions: () => SubscriptionConditions | undefined,
  { documents, openSocket, report }: SubscriptionOptions<Messages>,
): Subscriptions<Messages> {
  // Shallow, because a deep reactive array would unwrap the refs inside its items, and
  // `isWanted.value` would be undefined.
  const registrations = shallowReactive<Registration[]>([])
  const connection = new SubscriptionConnection({
    openSocket,
    onMessage(name, data) {
      for (const registration of registrations) {
        // Registrations may share a name. One that is switched off gets nothing, even while
        // another keeps the name running.
        if (registration.name === name && registration.isWanted.value) registration.receive(data)
      }
    },
  })
  // Stores register while they are made; their scope may end, the registration does not.
  const scope = effectScope(true)
  const isLoggedIn = (): boolean => getConditions()?.isLoggedIn() ?? false

  // Keyed by name: two wanted registrations of one method give a single request, that of the later
  // one, variables included.
  const wanted = computed(
    () => new Map(registrations.filter(({ isWanted }) => isWanted.value).map(({ name, request }) => [name, request])),
  )
  // The callback waits for the end of the current tick, so stores that register together are
  // handed over in one map.
  scope.run(() =>
    watch([isLoggedIn, wanted], ([login], [lastLogin]) => {
      // The customer is known by the cookies that went with the handshake.
      if (login !== lastLogin) connection.close()
      // Must follow the closing, so that requests under a new login go out over a new connection.
      connection.want(wanted.value)
    }),
  )

  const register =
    (isActiveNow: () => boolean): Subscribe<Messages> =>
    ({ method, onMessage, variables = {}, isEnabled = true, polling }) => {
      const name = String(method)
      scope.run(() => {
        const isActive = computed(isActiveNow)
        // Narrower than `isActive`, which depends on the login alone: with a switch off the data
        // is still of use, and polling goes on.
        const isWanted = computed(() => isActive.value && (getConditions()?.isEnabled() ?? false) && toValue(isEnabled))
        registrations.push({
          name,
          request: { query: documents[method], variables },
          isWanted,
          receive(data) {
            // An error that escaped here would end the loop over the registrations, and the others
            // of this name would miss the message.
            try {
              onMessage(data as Pick<Messages, typeof method>)
            } catch (error) {
              logger.error(`[WebSocket] A message of ${name} could not be used`, error)
            }
          },
        })
        // The name may run for another registration only; one that is not wanted itself gets no
        // messages and has to poll.
        const isRunning = computed(() => isWanted.value && connection.running.has(name))
        if (polling) startPolling(polling, { isActive, isRunning, isLoggedIn, report })
      })
    }

  return {
    subscribe: register(() => true),
    subscribeAuthorized: register(isLoggedIn),
    subscribeAnonymous: register(() => !isLoggedIn()),
  }
}
