// What one customer leaves on its way to the server must not arrive in the name of the next.
import { getUserData, type GetUserDataAnswer } from '@/api'
import { getApiClient } from '@/api/client'
import type { SentItem } from '@/api/client/testing/fakeServer'
import { useRootStore } from '@/core/app/stores/root'
import { useAuthStore } from '@/core/app/stores/session'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { useSnackbarsStore } from '@/core/app/ui-state/snackbars'
import { Deferred, noop } from '@/core/async'
import { useRegistrationCompletion } from '@/customer/registration/process/useRegistrationCompletion'
import { useCustomerDataStore, useUserStore } from '@/customer/session'
import { useAnalytics } from '@/device/services/analytics'
import { countBy } from 'lodash-es'
import { beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { listClientOperations } from '../../backend/testOperations'

const current = useBackendInTests({ line: { frozen: true, live: 0 } })
const password = 'Pass-1234'
const first = { username: '1000001', password }
const next = { username: '1000008', password }

/**
 * Serves for the documents of the client and for the requests on their way alike, so both sides
 * agree on what a write is.
 */
const isWrite = ({ query }: { query: string }) => query.includes('{ mutations {')
const writes = (await listClientOperations()).filter(({ document }) => isWrite({ query: document }))

/** What becomes of the writes, while it is set. */
let mishap: (() => Promise<never>) | undefined
/**
 * Writes that met the mishap, once for each attempt; `heard` has those that were passed on to the
 * server.
 */
let struck: SentItem[]
let heard: SentItem[]

beforeEach(async () => {
  for (const report of ['push', 'loginSuccess', 'yandexZInit'] as const) {
    vi.spyOn(useAnalytics(), report).mockReturnValue()
  }
  for (const level of ['info', 'warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue()
  await useSnackbarsStore().setHolderMounted(true)
  useUserStore()
  await current.server.settle()
  await useUserStore().auth(first)
  await current.server.settle()
  useRootStore().setAppMainContentLoaded()
  mishap = undefined
  struck = []
  heard = []
  // Wrapped after the first login, so the writes of that login are in neither list.
  const send = fetch
  vi.stubGlobal('fetch', (address: string, init: { body: string }) => {
    const sent = address.endsWith('/api-1') ? (JSON.parse(init.body) as SentItem[]).filter(isWrite) : []
    ;(mishap ? struck : heard).push(...sent)
    // The mishap strikes a whole batch as soon as there is one write in it. A batch of reads alone
    // still reaches the server.
    return mishap && sent.length > 0 ? mishap() : send(address, init)
  })
})

/**
 * Sends each write of the client once. The requests are not awaited, because those that are held
 * under way would not end before the test lets them; their failures are expected and swallowed.
 */
async function askForEverything() {
  for (const { request, input } of writes) {
    request(getApiClient(), () => undefined as never, { options: input }).catch(noop)
  }
  await getApiClient().flush()
}

/** Another tab shares the cookies and the storage of this one. */
async function logInBeside() {
  const { document } = writes.find(({ name }) => name === 'doLogin')!
  const body = JSON.stringify([{ id: 'beside', query: document, variables: { options: next } }])
  await fetch(`${location.origin}/api-1`, { method: 'POST', body })
  // The storage is shared, so the mark has to go here as it would after a login in the other tab.
  localStorage.removeItem('isNewLoginNeeded')
}

const goes = {
  'logs out': () => useUserStore().signOut(),
  'is logged out by the server': async () => {
    // The server ends the session first; only then is the application told that it is forgotten.
    current.server.backend.world.sessions.end()
    useAuthStore().forgotSession()
  },
}
const comes = {
  'logs in': () => useUserStore().auth(next),
  'logs in with a PIN code': async () => {
    // The first step may be refused, which is no failure here: the PIN code completes the login.
    await useUserStore().auth({ username: '1000002', password }).catch(noop)
    await useUserStore().doPinCodeLogin('135790')
  },
  registers: async () => {
    await logInBeside()
    const select = (data: GetUserDataAnswer) => data.queries.customer.getUserData
    const { customerData } = await getUserData(getApiClient(), select, { options: {} })
    useRegistrationCompletion(ref() as never)(customerData!, {}, false)
  },
  'is found logged in': async () => {
    await logInBeside()
    await useRootStore().fetchData(true)
  },
}
/**
 * Two ways to go and four ways to come make eight changes. With the one below there are nine, and
 * two fates for each make eighteen tests.
 */
const oneAfterAnother = Object.entries(goes).flatMap(([going, go]) =>
  Object.entries(comes).map(([coming, come]) => ({
    change: `one ${going} and the next ${coming}`,
    async carryOut() {
      await go()
      await current.server.settle()
      await come()
    },
  })),
)
const changes = [
  ...oneAfterAnother,
  {
    change: 'somebody else logs in beside the application',
    // Nobody goes first here: the application still takes itself for the first customer's when it
    // loads the data of the next.
    async carryOut() {
      await logInBeside()
      await useUserStore().loadCustomerData(true)
    },
  },
]

/**
 * `fetch` rejects with a TypeError when the network fails, so the client sees a lost connection
 * and not an answer of the server.
 */
const breakOff = (): never => {
  throw new TypeError('Failed to fetch')
}

it.each(
  changes.flatMap((change) => [
    { ...change, fate: 'under way' },
    { ...change, fate: 'lost' },
  ]),
)('sends no write that was $fate when $change', async ({ fate, carryOut }) => {
  const isOver = new Deferred()
  // A lost write fails at once and is tried again. One under way hangs until `isOver` is resolved,
  // which happens after the next customer has come, and fails then.
  mishap = fate === 'lost' ? async () => breakOff() : () => isOver.promise.then(breakOff)
  await askForEverything()
  // The client repeats a lost write three times by itself, then it asks the customer.
  const timesSent = fate === 'lost' ? 4 : 1
  // A write that has not been struck yet has no count, and comparing undefined with a number gives
  // false, so the waiting goes on.
  const areAllStruck = () => {
    const times = countBy(struck, 'operationName')
    return writes.every(({ name }) => times[name]! >= timesSent)
  }
  await vi.waitUntil(areAllStruck, { timeout: 20_000 })
  expect(useSnackbarsStore().snackbars).toHaveLength(fate === 'lost' ? 1 : 0)
  // Lifted before the change, so that logging out and in reaches the server. From here on, writes
  // land in `heard`.
  mishap = undefined

  await carryOut()
  await vi.waitUntil(() => !['', first.username].includes(useCustomerDataStore().login), { timeout: 20_000 })
  await askForEverything()
  // Now the writes of the predecessor fail, while the next is logged in. A client that still held
  // on to them would send them again at this point.
  isOver.resolve()
  await current.server.settle()

  // Both customers ask for the same operations, so names cannot tell whose a write is. The ids of
  // the struck requests can.
  const ofPredecessor = new Set(struck.map(({ id }) => id))
  const sentLate = heard.filter(({ id }) => ofPredecessor.has(id))
  expect
    .soft(
      sentLate.map(({ operationName }) => operationName),
      'sent in the name of the next',
    )
    .toEqual([])
  // The counterpart: a client that simply stopped writing would pass the check above, so each
  // write of the next must have got through.
  const heardNames = new Set(heard.map(({ operationName }) => operationName))
  expect
    .soft(
      writes.map(({ name }) => name).filter((name) => !heardNames.has(name)),
      'of the next, never sent',
    )
    .toEqual([])
  // The question about the lost writes was put to the first customer and must not be left for the
  // next to answer.
  expect.soft(useSnackbarsStore().snackbars).toEqual([])
})
