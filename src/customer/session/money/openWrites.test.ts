/*
 * Sends exchanges of points through `sendOnce` to a test backend and counts in its journal how
 * many were carried out, so the kept identifiers are judged by their effect. Many cases start with
 * an exchange that the backend carries out but whose answer is lost, which leaves the write open.
 * They then vary what lies between that and the next try: a logout, another customer, other values
 * or the passing of time.
 */
import { doEncashBonus } from '@/api'
import { ApiConnectionError, getApiClient } from '@/api/client'
import { useI18nStore } from '@/core/app/i18n'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { useAuthStore } from '@/core/app/stores/session'
import { PresetName, useDialogs } from '@/core/app/ui-state/dialogs'
import { createRefusal } from '@/core/app/ui-state/outcome'
import { Deferred, noop } from '@/core/async'
import { beforeEach, expect, it, vi } from 'vitest'
import { endSessionAtAnswer } from '../state/testing/endSessionAtAnswer'
import { useUserStore } from '../user/user.store'
import { findOpenWrite, keepOpenWrite } from './openWrites'
import { tellOutcome } from './tellOutcome'
import { AlreadyCarriedOutError, OutcomeUnknownError, useMoneyWrites } from './useMoneyWrites'

const current = useBackendInTests()
const minute = 60_000

beforeEach(() => {
  // Texts are their keys: a request for them would be struck together with the others.
  vi.spyOn(useI18nStore(), 'getTranslationFunction').mockReturnValue((key: string) => key)
})

const count = () => current.server.backend.journal.count('doEncashBonus')

async function logIn(username: string) {
  useUserStore()
  // Creating the store may set off requests of its own; they are to end before the login, as those
  // that follow it are before the case goes on.
  await current.server.settle()
  await useUserStore().auth({ username, password: 'Pass-1234' })
  await current.server.settle()
}

/** A new object each time, as after a restart. */
const exchange = (amount = 100) =>
  useMoneyWrites().sendOnce('points', ({ requestOptions }) =>
    doEncashBonus(
      getApiClient(),
      (data) => data.mutations.finance.encashBonus,
      { options: { amount } },
      requestOptions,
    ),
  )
/**
 * Holds for one exchange only, so it has to be called again before each answer that should be
 * lost.
 */
const lose = () => current.server.backend.mishaps.add({ kind: 'lost', operation: 'doEncashBonus', times: 1 })

async function loseTheFirst() {
  await logIn('1000001')
  lose()
  await expect(exchange()).rejects.toBeInstanceOf(OutcomeUnknownError)
}

// Three tries share one identifier and count as 1. The third gets its answer, which closes the
// write, so the fourth is a new one and makes 2.
it('carries out one write however often it is tried, also after a logout and a new login', async () => {
  await loseTheFirst()
  await useUserStore().signOut()
  await logIn('1000001')
  lose()
  await expect(exchange()).rejects.toBeInstanceOf(OutcomeUnknownError)
  await exchange()
  expect(count()).toBe(1)
  await exchange()
  expect(count()).toBe(2)
})

it('carries out one write when its answer came after the end of the session, which nobody has heard', async () => {
  await logIn('1000001')
  // Kept because the helper below puts its own `fetch` in place, and the second login needs this
  // one back.
  const { fetch } = globalThis
  endSessionAtAnswer('doEncashBonus')
  // Succeeds, but the customer is no longer the same by then, so the write stays open and the next
  // try repeats its identifier.
  await exchange()
  vi.stubGlobal('fetch', fetch)
  await logIn('1000001')
  await exchange()
  expect(count()).toBe(1)
})

// Closing the dialog drops the write, so the second exchange is new. An unread success is opened
// again when the session ends, and the second exchange then only repeats it. Further news has no
// write of its own and must not clear the mark of the first.
it.each([
  { what: 'read', times: 2 },
  { what: 'unread at the end of the session', times: 1 },
  { what: 'unread under further news', times: 1 },
])('carries out $times of two equal writes when the success of the first was $what', async ({ what, times }) => {
  await logIn('1000001')
  const showDone = () => useDialogs().showDialog({ presetName: PresetName.ALERT_SUCCESS, options: {} })
  const dialog = await tellOutcome(exchange, { showDone, reload: async () => {} })
  if (what === 'read') useDialogs().closeDialog(dialog!.id)
  if (what === 'unread under further news') await tellOutcome(async () => {}, { showDone, reload: async () => {} })
  // The mark goes when the promise of the closed dialog ends, not at once. Ending the session
  // earlier would open a write that was read.
  await current.server.settle()
  useAuthStore().forgotSession()
  await logIn('1000001')
  await exchange()
  expect(count()).toBe(times)
})

// The subject is `points` for either amount, so 200 goes out under the identifier of the lost 100.
// The server knows it and carries out nothing; that closes the write, and the next 200 counts.
it('says that it was carried out already when the new try has other values', async () => {
  await loseTheFirst()
  await expect(exchange(200)).rejects.toBeInstanceOf(AlreadyCarriedOutError)
  expect(count()).toBe(1)
  await exchange(200)
  expect(count()).toBe(2)
})

it('keeps the identifier of a try without an answer when another one, under way beside it, was refused', async () => {
  await logIn('1000001')
  const refusal = new Deferred<never>()
  const first = useMoneyWrites().sendOnce('points', () => refusal.promise)
  const answer = new Deferred<never>()
  // Starts while the first is still open, and so shares its identifier.
  const second = useMoneyWrites().sendOnce('points', () => answer.promise)
  // Takes up both promises before either fails, so that no rejection is left unhandled.
  const outcomes = Promise.allSettled([first, second])
  refusal.reject(createRefusal('No'))
  // The refusal has to remove the shared record first; only then does the lost connection have to
  // put it back.
  await first.catch(noop)
  answer.reject(new ApiConnectionError())
  await outcomes
  expect(findOpenWrite('1000001', 'points')).toBeDefined()
})

// Both use the same subject, so only the customer's name keeps the two records apart.
it('never hands the identifier to another customer', async () => {
  await loseTheFirst()
  await useUserStore().signOut()
  await logIn('1000007')
  await exchange()
  expect(count()).toBe(2)
})

// Nine minutes are past `writeLifetime` but within the hour for which a record is kept. The first
// try finds the old record, drops it and fails unsent; the second finds none and goes out.
it('sends nothing once the server may have forgotten the first try, until the customer tries anew', async () => {
  await loseTheFirst()
  // Taken before the spy is set, or the replacement would call itself without end.
  const { now } = Date
  vi.spyOn(Date, 'now').mockImplementation(() => now() + 9 * minute)
  await expect(exchange()).rejects.toBeInstanceOf(OutcomeUnknownError)
  expect(count()).toBe(1)
  await exchange()
  expect(count()).toBe(2)
})

// A record of exactly 60 minutes is no longer read, so the first try goes straight out, without
// the error of the case above.
it('does not hold back what the customer wants an hour later', async () => {
  await loseTheFirst()
  const { now } = Date
  vi.spyOn(Date, 'now').mockImplementation(() => now() + 60 * minute)
  await exchange()
  expect(count()).toBe(2)
})

// In turn: no valid JSON, no list, and a list whose entries lack the needed fields.
it.each(['{', '{}', '[null, {"subject": "301"}]'])('begins anew with a broken store: %s', (text) => {
  vi.spyOn(console, 'warn').mockImplementation(noop)
  localStorage.setItem('open-writes', text)
  // The stamp must be of now, since reading passes over what is an hour old.
  const write = { customer: '1000001', subject: '301', id: 'b', at: Date.now() }
  expect(findOpenWrite('1000001', '301')).toBeUndefined()
  keepOpenWrite(write)
  expect(findOpenWrite('1000001', '301')).toEqual(write)
})
