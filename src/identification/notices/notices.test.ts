import type { IdentState } from '@/api'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { useRouterStore } from '@/core/app/stores/router'
import { useAuthStore } from '@/core/app/stores/session'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { Deferred } from '@/core/async'
import { logger } from '@/core/logging'
import { RouteName } from '@/core/routing'
import { useCustomerDataStore } from '@/customer/session'
import { flushPromises, mount } from '@vue/test-utils'
import { describe, expect, it, vi } from 'vitest'
import type { Component } from 'vue'
import { routerKey } from 'vue-router'
import { useIdentificationStateStore } from '..'
import CustomerIdentificationStatusRoutePage from '../route/CustomerIdentificationStatusRoutePage.vue'
import IdentificationStatusModals from './IdentificationStatusModals.vue'
import IdentificationStatusNotification from './route/IdentificationStatusNotification.vue'
import { DisplayPriority, useDisplayQueueStore } from './displayQueue.store'
import IdentificationStatusPanel from './IdentificationStatusPanel.vue'
import { getStatusNotificationForIdentificationLevel } from './notificationStatus'

type Fields = Partial<IdentState>
const submitted = (identificationStatus: IdentState['identificationStatus']): Fields => ({
  identificationLevel: 'NONE',
  identificationStage: 'FORM_IS_SUBMITTED',
  identificationStatus,
})
const identified = (identificationStatus: IdentState['identificationStatus']): Fields => ({
  identificationLevel: 'FULL',
  identificationStage: 'ALREADY_IDENTIFIED',
  identificationStatus,
})

function start(fields: Fields, { current = RouteName.HOME, previous }: { current?: string; previous?: string } = {}) {
  stubOperations({})
  vi.spyOn(useCustomerDataStore(), 'isLoaded', 'get').mockReturnValue(true)
  vi.spyOn(useRouterStore(), 'currentRouteName', 'get').mockReturnValue(current)
  useRouterStore().setPreviousRouteName(previous)
  useAuthStore().setLoggedIn(true)
  const store = useIdentificationStateStore()
  const router = { push: vi.fn(), back: vi.fn(), backAsync: vi.fn() }

  function change(next: Fields) {
    store.setIdentificationState(next as IdentState)
    return flushPromises()
  }
  async function show(component: Component, props = {}) {
    const global = { provide: { [routerKey]: router }, stubs: { VCmsContent: true } }
    const wrapper = mount(component, { props, global })
    await flushPromises()
    return wrapper
  }
  void change(fields)
  return { store, router, change, show }
}

it.each<[Fields, string]>([
  [{ ...identified('COMPLETE'), tsupis2ErrorCode: '90' }, 'CLIENT_BLOCKED'],
  [{ ...submitted('NEW'), tsupis2ErrorCode: '93' }, 'REMOVED_ACCOUNT'],
  [{}, 'IDENTIFICATION_REQUIRED'],
  [{ identificationStage: 'FORM_NOT_SUBMITTED' }, 'IDENTIFICATION_REQUIRED'],
  [{ identificationStage: 'ALREADY_IDENTIFIED', identificationStatus: 'COMPLETE' }, 'UNKNOWN'],
  [submitted(null), 'ON_REVIEW'],
  [{ ...submitted('REJECTED_BY_TSUPIS'), identificationLevel: 'SIMPLE' }, 'REJECTED'],
  [submitted('COMPLETE'), 'UNKNOWN'],
  [identified('CANNOT_GAMBLE'), 'IDENTIFICATION_IS_NOT_COMPLETE'],
  [identified('CAN_GAMBLE'), 'IDENTIFICATION_IS_COMPLETE'],
  [identified(null), 'UNKNOWN'],
])('%j calls for the notice %s', (fields, status) => {
  expect(getStatusNotificationForIdentificationLevel(fields as IdentState)).toBe(status)
})

describe('the snack bar', () => {
  it('stays closed over refreshes, and returns with a new status or a panel', async () => {
    const { change, show } = start(submitted('NEW'))
    const bar = await show(IdentificationStatusNotification)
    const isShown = () => bar.find('.snack-bar').exists()

    await bar.get('.snack-bar__close').trigger('click')
    await change(submitted('NEW'))
    expect(isShown()).toBe(false)
    await change(submitted('WAITING_CALL'))
    expect(isShown()).toBe(true)

    await bar.get('.snack-bar__close').trigger('click')
    await show(IdentificationStatusPanel, { notificationType: 'simple' })
    expect(isShown()).toBe(true)
    await change(identified('COMPLETE'))
    expect(isShown()).toBe(false)
  })

  it('says nothing of a state that fits no rule, and logs it', async () => {
    const log = vi.spyOn(logger, 'error').mockReturnValue()
    const bar = await start(identified('NEW')).show(IdentificationStatusNotification)
    expect(bar.find('.snack-bar').exists()).toBe(false)
    expect(log).toHaveBeenCalledExactlyOnceWith('Invalid identification state combination', identified('NEW'))
  })

  it('waits behind other notices: the urgent first, then in the order of asking', async () => {
    const queue = useDisplayQueueStore()
    const shown: string[] = []
    const ask = (id: string, priority: DisplayPriority) => void queue.request(id, priority).then(() => shown.push(id))
    for (const id of ['first', 'second', 'third']) ask(id, DisplayPriority.Normal)
    ask('urgent', DisplayPriority.Critical)
    for (const expected of ['first', 'urgent', 'second', 'third']) {
      await flushPromises()
      expect(shown.splice(0)).toEqual([expected])
      queue.release()
    }
  })
})

describe('the panel', () => {
  const button = { simple: '.hint-block__accept', full: '[role=button]' }

  it.each([
    { form: 'simple', state: submitted('DOCUMENTS_REQUESTED'), opens: RouteName.IDENTIFICATION },
    { form: 'full', state: submitted('DOCUMENTS_REQUESTED'), opens: RouteName.CUSTOMER_VERIFICATION },
    { form: 'simple', state: identified('CAN_GAMBLE'), opens: RouteName.DEPOSITS },
    { form: 'full', state: identified('COMPLETE'), opens: RouteName.DEPOSITS },
  ] as const)('$form, $state.identificationStatus: one tap opens $opens once', async ({ form, state, opens }) => {
    const { router, show } = start(state)
    const panel = await show(IdentificationStatusPanel, { notificationType: form })
    await panel.get(button[form]).trigger('click')
    expect(router.push.mock.calls).toEqual([[{ name: opens }]])
  })

  it('steps back to the identification page that lies below', async () => {
    const { router, show } = start({}, { current: RouteName.PROFILE, previous: RouteName.IDENTIFICATION })
    await (await show(IdentificationStatusPanel, { notificationType: 'simple' })).get(button.simple).trigger('click')
    expect(router.back).toHaveBeenCalledOnce()
    expect(router.push).not.toHaveBeenCalled()
  })
})

it('the status page says that the state could not be loaded, and offers another try', async () => {
  const { store } = start({})
  store.setIdentificationState(null)
  const getIdentificationState = vi.fn<() => Promise<unknown>>()
  getIdentificationState.mockRejectedValueOnce(new Error('Down')).mockResolvedValue({ identState: submitted('NEW') })
  stubOperations({ getIdentificationState })
  const page = mount(CustomerIdentificationStatusRoutePage, {
    global: { provide: { [routerKey]: {} }, stubs: { VCmsContent: true }, config: { errorHandler: () => {} } },
  })
  await flushPromises()
  await page.get('.load-failure button').trigger('click')
  await flushPromises()
  expect(page.find('.profile__identification-icon--is-submitted').exists()).toBe(true)
})

describe('the dialogs', () => {
  async function ask(...setting: Parameters<typeof start>) {
    const started = start(...setting)
    // Asked for before anybody could show it.
    await started.store.showIdentificationStatusModal()
    const controller = await started.show(IdentificationStatusModals)
    const dialogs = useDialogsStore()
    function answer(action: DialogAction) {
      dialogs.callAction('IdentificationStatusModals', action)
      return flushPromises()
    }
    return { ...started, controller, dialogs, answer }
  }

  it('open the identification page only after the step back to the profile', async () => {
    const { store, router, answer } = await ask({}, { current: RouteName.DEPOSITS, previous: RouteName.PROFILE })
    const step = new Deferred()
    router.backAsync.mockReturnValue(step.promise)
    await answer(DialogAction.CONFIRM)
    expect(router.push).not.toHaveBeenCalled()
    step.resolve()
    await flushPromises()
    expect(router.push.mock.calls).toEqual([[{ name: RouteName.IDENTIFICATION }]])
    expect(store.loadIdentificationPageParameters).toEqual(['skipInfo'])
  })

  it('send a removed customer to the support', async () => {
    const { router, answer } = await ask({ tsupis2ErrorCode: '93' })
    await answer(DialogAction.CONFIRM)
    expect(router.push.mock.calls).toEqual([[{ name: RouteName.SUPPORT }]])
  })

  it.each([
    { current: RouteName.WITHDRAWALS, stepsBack: 1 },
    { current: RouteName.HOME, stepsBack: 0 },
  ])('closed on $current go $stepsBack steps back', async ({ current, stepsBack }) => {
    const { router, answer } = await ask({}, { current })
    await answer(DialogAction.MODAL_CLOSE)
    expect(router.back).toHaveBeenCalledTimes(stepsBack)
  })

  it('come again after one that left without an answer, and leave with the customer', async () => {
    const { store, dialogs, controller } = await ask({ tsupis2ErrorCode: '90' })
    dialogs.closeAllDialogs()
    await flushPromises()
    await store.showIdentificationStatusModal()
    await flushPromises()
    expect(dialogs.currentDialog).toBeDefined()
    controller.unmount()
    expect(dialogs.currentDialog).toBeUndefined()
  })
})
