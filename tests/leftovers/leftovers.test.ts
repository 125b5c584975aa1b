/*
 * Lets one customer live in the application, takes them away in three ways and compares the memory
 * with what it was before they came. The clean states are taken first, from a fresh start, a guest
 * and a logged-in `next`; `findChanges` then reports what is in none of them, and the lists of
 * exceptions thin that out. The steps share one running application, so their order matters: each
 * comparison sees whatever the earlier steps left behind.
 */
import { handDeviceOver } from '@/customer/session'
import { useLiveChatStore } from '@/support/live-chat/store/liveChat.store'
import { expect, it } from 'vitest'
import { changesWithoutTrace, mayStay, mayStayForReturn, mayStayWithoutLogout, type Exception } from './exceptions'
import { live, logIn, logOut, lookRound, loseSession, turnBackFromChat } from './life'
import { findChanges, type Memory } from './memory'
import { useWholeApp } from './wholeApp'

/**
 * The same login gives the clean state `asNext` and comes after the customer later, so that its
 * own data is not taken for a leftover.
 */
const next = '1000008'
const app = useWholeApp()

const isExcepted = (place: string, exceptions: readonly Exception[]) =>
  exceptions.some(({ places }) =>
    places.some((exception) => (typeof exception === 'string' ? place.startsWith(exception) : exception.test(place))),
  )

/**
 * Begins three messages, each of which goes on with when the leftover was found.
 */
const advice = 'Clear it in useSessionEnd, or give the reason in exceptions.ts. Left'

/** What is neither as it was before the customer came nor empty. */
const findLeftovers = (...clean: Memory[]) =>
  findChanges(app.readState(), ...clean).filter((change) => !isExcepted(change, mayStay))

it('keeps nothing of a customer for whoever comes next', { timeout: 900_000 }, async () => {
  const atStart = app.readState()
  await lookRound(app)
  // Pages load texts and lists for a guest too. With this second clean state, such data does not
  // count as left by the customer.
  const asGuest = app.readState()
  await turnBackFromChat(app)
  expect.soft(useLiveChatStore().openOnCreated, 'the chat waits for the next login').toBe(false)
  // Twice, because the code of some parts comes only after the first login.
  await logIn(app, next)
  await logOut(app)
  await logIn(app, next)
  const asNext = app.readState()
  await logOut(app)

  // The set goes on filling while `live` runs, so it has to be asked for before and read after. A
  // file with several stores counts as changed as soon as one of them is.
  const changedFiles = app.watchStores()
  await live(app)
  const untouched = app.stores.map(({ file }) => file).filter((file) => !changedFiles.has(file))
  expect
    .soft(
      untouched.filter((file) => !isExcepted(file, changesWithoutTrace)),
      'Stores that this life never changed: add a step to life.ts',
    )
    .toEqual([])
  await logOut(app)
  const leftByLogout = findLeftovers(atStart, asGuest).filter((change) => !isExcepted(change, mayStayForReturn))
  expect.soft(leftByLogout, `${advice} after a logout`).toEqual([])
  await logIn(app, next)
  // Here `mayStayForReturn` no longer excuses anything: somebody else has logged in, and what was
  // kept for the return of the first customer has to be gone.
  expect.soft(findLeftovers(atStart, asGuest, asNext), `${advice} for the next customer`).toEqual([])
  await logOut(app)

  await live(app)
  // A copy from before the session ends, since the application clears the storage in the next step
  // and the values are needed again below.
  const stored = Object.entries(localStorage)
  await loseSession(app)
  const leftovers = findLeftovers(atStart, asGuest).filter(
    (change) => !isExcepted(change, [...mayStayForReturn, ...mayStayWithoutLogout]),
  )
  expect.soft(leftovers, `${advice} after the server has ended the session`).toEqual([])

  // No store is there to clear them when the session runs out while the application is closed. The next login writes
  // the one that is left out.
  const ofCustomer = stored.filter(([key]) => localStorage.getItem(key) === null && key !== 'staysLoggedIn')
  // Puts back what the end of the session cleared, as if the application had been closed at that
  // moment. Then `handDeviceOver` has to clear it without help from the stores.
  for (const [key, value] of ofCustomer) localStorage.setItem(key, value)
  await handDeviceOver(next)
  const left = ofCustomer.filter(([key]) => localStorage.getItem(key) !== null)
  expect.soft(left, 'after a session that ended unseen: name them in deviceCustomerLogin.ts').toEqual([])
})
