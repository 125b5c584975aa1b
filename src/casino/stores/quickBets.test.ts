/*
 * Checks in which mode a game starts for different customers, and that a start which is no longer
 * wanted leaves nothing behind. The tests go through the real store with a backend for tests, and
 * read the mode from the demo parameter of the address that comes back.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { useAuthStore } from '@/core/app/stores/session'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { Deferred } from '@/core/async'
import { useIdentificationStateStore } from '@/identification/state/identificationState.store'
import { expect, it, vi } from 'vitest'
import { logIn } from '../testing/logIn'
import { useQuickBetsStore } from './quickBets.store'

const t = useBackendInTests()

async function chooseDarts() {
  const store = useQuickBetsStore()
  await store.setActiveUrl('fastgames', 'darts')
  return store
}

it.each([
  { who: 'a guest', login: undefined, demo: 'true' },
  { who: 'a customer who may gamble', login: '1000001', demo: 'false' },
  { who: 'a customer who is not identified', login: '1000006', demo: 'true' },
])('$who starts with demo=$demo', async ({ login, demo }) => {
  const store = await chooseDarts()
  if (login) await logIn(login)
  await store.startGame()
  expect(new URL(store.startGameData!.gameUrl).searchParams.get('demo')).toBe(demo)
})

// Logging in loads nothing of the customer, so startGame must fetch the data itself. In the first
// row that succeeds and the game is real; in the second it is refused too, and the start falls
// back to the demonstration instead of failing.
it.each([
  { record: 'late', missing: ['getIdentificationState'], demo: 'false' },
  { record: 'refused', missing: ['getIdentificationState', 'getUserData'], demo: 'true' },
])(
  'starts with demo=$demo when the record is $record and the state of the identification does not come',
  async (given) => {
    // The wait ends at once without bringing a state, so the start goes on with none.
    vi.spyOn(useIdentificationStateStore(), 'waitForGettingIdentificationState').mockResolvedValue()
    const answer = { errors: [{ extensions: { errorCode: 'TECH', message: 'No' } }] }
    for (const operation of given.missing) t.server.backend.mishaps.add({ kind: 'answer', operation, answer })
    const store = await chooseDarts()
    await logIn('1000001')
    await store.startGame()
    expect(new URL(store.startGameData!.gameUrl).searchParams.get('demo')).toBe(given.demo)
  },
)

it('forgets a real game as soon as the session ends', async () => {
  await logIn('1000001')
  const store = await chooseDarts()
  await store.startGame()
  useAuthStore().setLoggedIn(false)
  // Nothing is awaited after the session ends, so this holds only while the store's watcher runs
  // synchronously.
  expect(store.startGameData).toBeUndefined()
})

type Store = ReturnType<typeof useQuickBetsStore>

it.each<[string, (store: Store) => unknown]>([
  ['another start', (store) => void store.startGame()],
  ['another game', (store) => store.resetActiveGame()],
  ['a login', () => useAuthStore().setLoggedIn(true)],
  ['leaving the page', (store) => store.clearStartGameData()],
])('drops the answer and the refusal of a start after %s', async (_, interrupt) => {
  const store = await chooseDarts()
  await t.server.settle()
  const answers: Deferred<object>[] = []
  // push gives the new length, so the first request makes it 1 and is answered by answers[0].
  stubOperations({ startEgsGame: () => answers[answers.push(new Deferred()) - 1]?.promise })

  for (const isRefused of [false, true]) {
    // The second round needs a guest and a chosen game again, since the interruptions log in or
    // empty the address.
    useAuthStore().setLoggedIn(false)
    await store.setActiveUrl('fastgames', 'darts')
    answers.length = 0
    const late = store.startGame()
    await vi.waitFor(() => expect(answers).toHaveLength(1))
    interrupt(store)
    if (isRefused) answers[0]?.reject(new Error('Closed'))
    else answers[0]?.resolve({ gameUrl: 'https://games.test/late', startCode: 'REDIRECT' })
    // A refusal that got through would reject here and fail the test.
    await late
    expect(store.startGameData).toBeUndefined()
  }
})
