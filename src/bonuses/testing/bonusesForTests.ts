import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { useUserStore } from '@/customer/session'

/** Stores and client against a back end of the test's own. Call it once in a test file, outside the tests. */
export function useBonusesInTests() {
  const current = useBackendInTests()

  /** Gives the customer as the back end keeps them. */
  async function logIn(login: string) {
    const customer = current.server.backend.world.customers.find(login)!
    const user = useUserStore()
    await current.server.settle()
    await user.auth({ username: login, password: 'Pass-1234' })
    await current.server.settle()
    return customer
  }

  return {
    logIn,
    holdAnswer: (operation: string) => current.server.holdAnswer(operation),
    /** The operation's next answer: this data under its path, and nothing is done. */
    answerOnce(operation: string, path: string, data: unknown) {
      const answer = path.split('.').reduceRight<unknown>((inner, name) => ({ [name]: inner }), { ts: 1, data })
      current.server.backend.mishaps.add({ kind: 'answer', operation, times: 1, answer: { data: answer } })
    },
    refuse(operation: string, errorCode = 'NO') {
      const answer = { errors: [{ extensions: { errorCode, message: 'No' } }] }
      current.server.backend.mishaps.add({ kind: 'answer', operation, times: 1, answer })
    },
    get backend() {
      return current.server.backend
    },
    settle: () => current.server.settle(),
  }
}
