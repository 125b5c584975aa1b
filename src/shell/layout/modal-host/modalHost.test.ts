/*
 * Drives the modal host through the dialogs store and reads the result from the document. Each
 * test begins with a host already mounted and no dialog; `show` puts one into the store, `draw`
 * waits until it is on the screen, and `tap` answers it. What the opener hears is checked through
 * its subscriptions and its promise.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { noop } from '@/core/async'
import { logger } from '@/core/logging'
import { RouteName } from '@/core/routing'
import {
  DialogAction,
  DialogComponent,
  PresetName,
  useDialogsStore,
  type DialogOptions,
} from '@/core/app/ui-state/dialogs'
import { standInPhone } from '@/device/testing/standInPhone'
import { ConfirmWithdrawalModalType } from '@/payments'
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { routerKey } from 'vue-router'
import TheModal from './TheModal.vue'

const push = vi.fn<(to: object) => Promise<void>>()

beforeEach(() => {
  stubOperations({ getRootSettings: () => ({ isCustomerLoggedIn: false }) })
  standInPhone()
  push.mockReset().mockResolvedValue()
  // The host gets a router that can only `push`, which is what the withdrawal test looks at.
  mount(TheModal, { global: { provide: { [routerKey as symbol]: { push } } } })
})

function show(presetName: PresetName, options: DialogOptions, id?: string) {
  return useDialogsStore().showDialog({ id, presetName, options })
}

/** The dialogs on the screen, once their code is there. */
async function draw(): Promise<HTMLElement[]> {
  // The first flush lets the host ask for a dialog's code, the wait lets that code arrive, and the
  // second flush draws it. Without the last one a lazy dialog could still be missing.
  await flushPromises()
  await vi.dynamicImportSettled()
  await flushPromises()
  return [...document.querySelectorAll<HTMLElement>('[role=dialog]')]
}

const read = async () => (await draw()).map(({ textContent }) => textContent)

function tap(label: string): void {
  const buttons = [...document.querySelectorAll<HTMLElement>('[role=dialog] button')]
  // A label that no button has taps nothing; the expectation after it then fails.
  buttons.find(({ textContent }) => textContent.trim() === label)?.click()
}

it('hands the screen to a dialog of higher priority and back, with the answers of each', async () => {
  const answers: unknown[] = []
  const question = show(PresetName.CONFIRM, { title: 'Sure?', buttons: [{ label: 'Yes' }] })
  question.subscribe({ [DialogAction.CONFIRM]: () => answers.push('yes') })
  expect(await read()).toEqual([expect.stringContaining('Sure?')])

  // The error outranks the open question and takes its place. The question is not answered by
  // that: it comes back after "OK" and still reports its own "Yes", hence the order of the
  // answers.
  const failure = show(PresetName.ALERT_ERROR, { title: 'Failed', buttons: [{ label: 'OK' }] })
  failure.subscribe({ [DialogAction.MODAL_CLOSE]: () => answers.push('ok') })
  expect(await read()).toEqual([expect.stringContaining('Failed')])
  tap('OK')
  expect(await read()).toEqual([expect.stringContaining('Sure?')])
  tap('Yes')
  expect(await read()).toEqual([])
  expect(answers).toEqual(['ok', 'yes'])
})

it('passes over a dialog that nothing draws', async () => {
  const error = vi.spyOn(logger, 'error').mockImplementation(noop)
  const lost = show(PresetName.CONFIRM, { modalComponent: DialogComponent.InputModal })
  show(PresetName.CONFIRM, { title: 'Next' })
  expect(await read()).toEqual([expect.stringContaining('Next')])
  // Settles without a tap, so whoever waits for the lost dialog is not left hanging.
  await lost.promise
  expect(error).toHaveBeenCalledOnce()
})

describe('a countdown', () => {
  it('answers each second once its minute is over, and begins anew for the next dialog', async () => {
    const options = { modalComponent: DialogComponent.CountDownModal }
    show(PresetName.ALERT_WARNING, options)
    // Its code is there from now on, so that the clock can stand still.
    await draw()
    useDialogsStore().closeAllDialogs()
    await draw()

    vi.useFakeTimers()
    // The first answer, false, keeps the dialog open; the second, undefined, lets it close.
    const isOver = vi.fn<() => unknown>().mockReturnValueOnce(false).mockReturnValueOnce(undefined)
    show(PresetName.ALERT_WARNING, options, 'first').subscribe({ [DialogAction.MODAL_COUNTDOWN]: isOver })
    // Drawn by the same component as the first, so a count left over from that one would show
    // here.
    show(PresetName.ALERT_WARNING, options, 'second')
    // One millisecond short of the minute nothing has been asked yet; the next one completes it.
    await vi.advanceTimersByTimeAsync(59_999)
    expect(isOver).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(1)
    expect(isOver).toHaveBeenCalledOnce()
    expect(document.body.textContent).toContain(': 0 ')

    await vi.advanceTimersByTimeAsync(1_000)
    // The second answer came one second after the first and closed the dialog. Its successor
    // starts from 60, not from 0.
    expect(useDialogsStore().currentDialog?.dialog.id).toBe('second')
    expect(document.body.textContent).toContain(': 60 ')
  })
})

describe('the confirmation of a withdrawal', () => {
  const open = (type: ConfirmWithdrawalModalType) =>
    show(PresetName.ALERT_SUCCESS, {
      modalComponent: DialogComponent.ConfirmWithdrawalModal,
      confirmMessage: 'Not to be seen',
      type,
      amount: '500 ₽',
    })

  it.each([
    { type: ConfirmWithdrawalModalType.DEFAULT, left: ['bruttoAmount', 'nettoAmount', 'taxAmount'], hasBalance: true },
    { type: ConfirmWithdrawalModalType.INCOME_TAX, left: [], hasBalance: false },
  ])('of type $type leaves the tax figures $left', async ({ type, left, hasBalance }) => {
    // Put there before the dialog opens, so that what is left afterwards shows what the dialog has
    // removed.
    for (const key of ['bruttoAmount', 'nettoAmount', 'taxAmount']) localStorage.setItem(key, '1')
    open(type)
    const [dialog] = await draw()
    // Only keys with this ending count, since other code may store things too. They are sorted
    // because storage promises no order.
    expect(
      Object.keys(localStorage)
        .filter((key) => key.endsWith('Amount'))
        .sort(),
    ).toEqual(left)
    expect(dialog?.textContent).not.toContain('Not to be seen')
    // Without a balance element the optional chain gives undefined, so the second row checks that
    // the element is absent.
    expect(dialog?.querySelector('.withdrawal-modal__balance')?.textContent).toBe(hasBalance ? '500 ₽' : undefined)
  })

  it('leads to the history without telling its opener that it was closed', async () => {
    const { promise, subscribe } = open(ConfirmWithdrawalModalType.DEFAULT)
    // Throws if it is ever called, so a close reported to the opener cannot pass unnoticed.
    subscribe({ [DialogAction.MODAL_CLOSE]: () => expect.unreachable('The opener would open another page') })
    await draw()
    document.querySelector<HTMLElement>('.withdrawal-modal__history')?.click()
    // The promise settles even though no close is reported; only then is the navigation checked.
    await promise
    expect(push).toHaveBeenCalledExactlyOnceWith({
      name: RouteName.CUSTOMER_TRANSACTIONS_HISTORY,
      query: { filter: 'ALL_WITHDRAWALS' },
    })
  })
})
