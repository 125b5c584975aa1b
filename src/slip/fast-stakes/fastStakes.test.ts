/*
 * Checks the fast stakes store by playing a customer who edits the amounts. The stored amounts
 * live in the customer data store, the typed texts in the store under test, and a stubbed server
 * operation stands between the two. A test changes the fields, leaves them, and then compares
 * three things: what was sent, what the chips offer, and whether the saved mark is set. Where the
 * order of events matters, the server's answer is held back by a promise that the test resolves
 * itself.
 */
import type { CustomerData } from '@/api'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { useAuthStore } from '@/core/app/stores/session'
import { receiveSiteConfig } from '@/core/app/testing/receiveSiteConfig'
import { Deferred } from '@/core/async'
import { useCustomerDataStore } from '@/customer/session'
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { useFastStakesStore } from './fastStakes.store'

/**
 * The answer is made anew for a saving, so a test can refuse it or keep it waiting.
 */
function openEditor(answer: () => unknown = () => ({ result: 'OK' })) {
  const sent: number[][] = []
  stubOperations({
    getRootSettings: () => new Promise(() => {}),
    // The list is noted before the answer is made, so a saving counts as sent even if it is
    // refused or still pending.
    doSaveFastBets: (values: number[]) => (sent.push(values), answer()),
    doSaveShowMaxFastBet: () => ({ result: 'OK' }),
  })
  const store = useFastStakesStore()
  useAuthStore().setLoggedIn(true)
  const fastBets = { enabled: true, values: [10, 50, 100], minValue: null, maxValue: null, showMax: false }
  useCustomerDataStore().setCustomerData({ fastBets } as CustomerData)
  // This copies the stored amounts into the fields as they are now, so the customer data has to be
  // set first. With no fields, leaving one would return early and save nothing.
  store.initFastBetInputValues()

  // The promise is that of the blur and settles only when the saving is over, so a test may also
  // go on without waiting for it.
  function edit(...texts: string[]) {
    store.handleFastBetValuesChange(texts)
    return store.handleFastBetValuesBlur()
  }
  // Reads the stored amounts, not the texts in the fields.
  const chips = () => store.fastBetsOptions.map(({ value }) => value)
  return { store, sent, edit, chips }
}

it.each([
  { currency: 'RUB', labels: ['100 ₽', '5 000 ₽'] },
  { currency: 'EUR', labels: [] },
])("gives a guest the site's amounts for their currency, if it has any: $currency", async ({ currency, labels }) => {
  // The site's own flag is false here, yet roubles come out as enabled: for a guest the store goes
  // by whether there are amounts for the currency.
  await receiveSiteConfig({ slip: { fastBets: { enabled: false, values: [{ currency, values: [100, 5000] }] } } })
  const store = useFastStakesStore()
  expect(store.fastBetsOptions.map(({ label }) => label.replace(/\s/g, ' '))).toEqual(labels)
  expect(store.isFastBetsEnabled).toBe(labels.length > 0)
})

// With no minimum stored the limit is 1, so "0" fails like the empty text, and both places keep
// their 10 and 50 while 200 is saved. In the last row the result equals the stored list, and
// nothing is sent.
it.each([
  { texts: ['5', '50', '100'], sent: [[5, 50, 100]], marked: [true, false, false] },
  { texts: ['0', '', '200'], sent: [[10, 50, 200]], marked: [false, false, true] },
  { texts: ['10', '', '100'], sent: [], marked: [false, false, false] },
])('leaving the fields with $texts sends $sent', async ({ texts, sent, marked }) => {
  const editor = openEditor()
  await editor.edit(...texts)
  expect(editor.sent).toEqual(sent)
  expect(editor.store.fastBetInputItems.map(({ changed }) => changed && editor.store.fastBetsSaved)).toEqual(marked)
})

it('keeps the stored amounts when the server refuses the new ones', async () => {
  const { store, edit, chips } = openEditor(() => ({ result: 'ERROR' }))
  await edit('5', '50', '100')
  expect(chips()).toEqual([10, 50, 100])
  expect(store.fastBetsSaved).toBe(false)
})

it('lets a slow saving neither undo the MAX switch nor mark a later edit as saved', async () => {
  const answer = new Deferred()
  const { store, edit, chips } = openEditor(() => answer.promise.then(() => ({ result: 'OK' })))
  const saving = edit('5', '50', '100')
  await flushPromises()
  await store.handleFastBetMaxSwitch()
  // An edit without a blur: it starts no saving, but it is enough to withhold the mark when the
  // answer to the earlier one arrives.
  store.handleFastBetValuesChange(['5', '60', '100'])
  answer.resolve()
  await saving
  expect(chips()).toEqual([5, 50, 100])
  // The saving was sent while the switch was still off, so its late answer must bring in the
  // amounts alone.
  expect(store.fastBetsShowMax).toBe(true)
  expect(store.fastBetsSaved).toBe(false)
})

it('ends with the old amount when it is typed back while the new one is on its way', async () => {
  const answer = new Deferred()
  const { edit, chips } = openEditor(() => answer.promise.then(() => ({ result: 'OK' })))
  const first = edit('5', '50', '100')
  await flushPromises()
  // At this moment 10 is still the stored amount. The comparison that skips needless savings must
  // therefore wait for the first answer; made now, it would find no change, and 5 would stay.
  const second = edit('10', '50', '100')
  answer.resolve()
  await Promise.all([first, second])
  expect(chips()).toEqual([10, 50, 100])
})
