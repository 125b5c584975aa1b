import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { resetRootStore } from '@/core/app/stores/modules'
import { Deferred } from '@/core/async'
import { useUserStore } from '@/customer/session'
import { afterEach, vi } from 'vitest'

/** Stores and client against a back end of the test's own. Call it once in a test file, outside the tests. */
export function useBonusesInTests() {
  const current = useBackendInTests()
  afterEach(resetRootStore)

  /** Gives the customer as the back end keeps them. */
  async function logIn(login: string) {
    const customer = current.server.backend.world.customers.find(login)!
    await useUserStore().LOGIN_CALL
    await current.server.settle()
    return customer
  }

  /** The next request of this operation is carried out, but its answer waits until it is released. */
  function holdAnswer(operation: string) {
    const send = fetch
    const answered = new Deferred()
    const released = new Deferred()
    let isHeld = false
    vi.stubGlobal('fetch', async (address: string, init: { body?: string }) => {
      const holds = !isHeld && Boolean(init.body?.includes(`query ${operation}`))
      isHeld ||= holds
      const response = await send(address, init)
      if (holds) {
        answered.resolve()
        await released.promise
      }
      return response
    })
    return { answered: answered.promise, release: () => released.resolve() }
  }

  return {
    logIn,
    holdAnswer,
    get backend() {
      return current.server.backend
    },
    settle: () => current.server.settle(),
  }
}
