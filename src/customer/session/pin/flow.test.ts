/*
 * Plays PIN flows from end to end: a simulated backend, a real router in memory and the mounted
 * PIN screen with its top bar. A case logs a customer in, sets the first step, opens the screen,
 * types codes or answers dialogs, and then compares the module's state, the page reached and what
 * the backend recorded. Many cases let a customer leave, or the session end, while an answer is on
 * its way, so the order of typing, leaving and settling is what they check.
 */
import { PinCodePlace } from '@/api'
import { noop } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import { RouteName } from '@/core/routing'
import { ServerTime } from '@/core/utils/date'
import { useI18nStore } from '@/core/app/i18n'
import { useRootStore } from '@/core/app/stores/root'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { useAnalytics } from '@/device/services/analytics'
import { flushPromises, mount } from '@vue/test-utils'
import { assert, beforeEach, expect, it, vi } from 'vitest'
import { h, nextTick } from 'vue'
import { createMemoryHistory, createRouter, RouterView } from 'vue-router'
import { useCustomerDataStore } from '../state/customerData.store'
import { endSessionAtAnswer } from '../state/testing/endSessionAtAnswer'
import { useUserStore } from '../user/user.store'
import { usePinCodeModule, type PinCodeContext } from './pinCode.module'
import { PinCodeStep } from './PinCodeStep'
import PinCodeController from './route/PinCodeController.vue'
import PinCodeTopBar from './route/PinCodeTopBar.vue'
import { endTemporarySession } from './temporarySession'
import { typeKeys } from './testing/typeKeys'

const current = useBackendInTests()
/**
 * Translations are their own keys here, so expected texts such as DUV2_CLOSE are keys, while
 * messages from the server appear as they were sent.
 */
const $t = (key: string) => key
/**
 * An answer in the shape of a GraphQL error. Its message 'No' is what the state shows as `error`;
 * `more` adds details such as the end of a ban.
 */
const refusal = (errorCode: string, more = {}) => ({ errors: [{ extensions: { errorCode, message: 'No', ...more } }] })
const abandoned = vi.fn<() => void>()
let pin: PinCodeContext

beforeEach(async () => {
  vi.spyOn(useAnalytics(), 'push').mockReturnValue()
  vi.spyOn(useAnalytics(), 'loginSuccess').mockReturnValue()
  vi.spyOn(useI18nStore(), 'getTranslationFunction').mockReturnValue($t)
  // `mockReset` returns the mock itself, so one call both forgets the calls of the case before and
  // subscribes it again.
  useEventsBus().on(AppBusEvent.PIN_CHECK_ABANDONED, abandoned.mockReset())
  await useSiteConfigStore().updateSiteConfigSettings()
  pin = usePinCodeModule()
  await current.server.settle()
})

/**
 * The server goes first: its answers resolve promises, and the flush then lets the code that waits
 * for them run.
 */
async function settle() {
  await current.server.settle()
  await flushPromises()
}

async function logIn(username: string) {
  const customer = current.server.backend.world.customers.find(username)
  assert(customer)
  const user = useUserStore()
  // The login of a customer with a PIN is rejected until the code is given, so the catch finishes
  // it with 135790. A customer without a PIN is in after the first call.
  await user.auth({ username, password: 'Pass-1234' }).catch(() => user.doPinCodeLogin('135790'))
  await settle()
  // The backend's own record, so a case can read from it later what the server has really stored.
  return customer
}

/** Opens the screen as the withdrawal form does, and plays the customer. */
async function openScreen(step: PinCodeStep, routeFrom: string | null = 'withdrawal') {
  const others = [RouteName.HOME, RouteName.RESTORE_PIN, RouteName.RESTORE_PIN_PROFILE, 'withdrawal']
  // The PIN page fills two named views, since the top bar and the codes are separate components
  // that have to act on the same flow.
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [
      { name: RouteName.PIN_CODE, path: '/', components: { default: PinCodeController, topBar: PinCodeTopBar } },
      ...others.map((name) => ({ name, path: `/${name}`, component: { render: () => null } })),
    ],
  })
  const routeName = () => router.currentRoute.value.name
  // The screen calls these on the application's router, and a plain vue-router does not have them.
  Object.assign(router, { getName: routeName, isPopStateDetected: () => false, getPrevHistoryUrl: () => undefined })
  // Page and step are set before the navigation, because a PIN screen that opens without a step
  // closes again.
  pin.mutations.setRouteFrom(routeFrom ? { name: routeFrom } : null)
  pin.mutations.setStep(step)
  await router.push('/')
  const screen = mount(() => h('div', [h(RouterView, { name: 'topBar' }), h(RouterView)]), {
    global: { plugins: [router], mocks: { $t }, stubs: { VIcon: true } },
  })
  await settle()

  // Waits for the answer as well. Cases that need to act while a code is being checked call
  // `typeKeys` directly.
  async function enter(code: string) {
    await typeKeys(code)
    await settle()
  }
  async function tap(label: string) {
    // The label has to match exactly. A missing button is passed over here and shows in the
    // expectation that follows.
    await screen
      .findAll('button')
      .find((button) => button.text() === label)
      ?.trigger('click')
    await settle()
  }
  // Does not settle, so a case can close the screen and look at what a late answer does.
  const closeBar = () => screen.getComponent(PinCodeTopBar).get('button').trigger('click')
  return { screen, router, routeName, enter, tap, closeBar }
}
type Screen = Awaited<ReturnType<typeof openScreen>>

async function answerDialog(action: DialogAction) {
  const dialogs = useDialogsStore()
  dialogs.callAction(dialogs.currentDialog?.dialog.id ?? '', action)
  await settle()
}

// A row lists what the customer does and the step after each move, with null for a finished flow.
// In the change of a PIN, 135790 leads to UPDATE, 246801 to UPDATE_CONFIRM, the differing 246802
// stays there, and 246801 succeeds. A row without `code` has to end without a PIN.
it.each([
  {
    login: '1000001',
    first: PinCodeStep.MODAL_CREATE,
    moves: [DialogAction.CONFIRM, '246801', '246801', DialogAction.MODAL_CLOSE],
    steps: ['CREATE', 'CREATE_CONFIRM', 'MODAL_CREATE_SUCCESS', null],
    code: '246801',
  },
  { login: '1000001', first: PinCodeStep.MODAL_CREATE, moves: [DialogAction.MODAL_CLOSE], steps: [null] },
  {
    login: '1000002',
    first: PinCodeStep.UPDATE_PREV,
    moves: ['135790', '246801', '246802', '246801', DialogAction.MODAL_CLOSE],
    steps: ['UPDATE', 'UPDATE_CONFIRM', 'UPDATE_CONFIRM', 'MODAL_UPDATE_SUCCESS', null],
    code: '246801',
  },
  { login: '1000002', first: PinCodeStep.VERIFY, moves: ['246801', '135790'], steps: ['VERIFY', null], code: '135790' },
  { login: '1000002', first: PinCodeStep.DELETE, moves: ['246801', '135790'], steps: ['DELETE', null] },
])('leads from $first through $steps back to the page that waits', async ({ login, first, moves, steps, code }) => {
  const customer = await logIn(login)
  const { enter, routeName } = await openScreen(first)
  const passed = []
  for (const move of moves) {
    // A move that equals one of the two dialog actions answers the dialog; the rest are typed as
    // codes.
    const answer = [DialogAction.CONFIRM, DialogAction.MODAL_CLOSE].find((action: string) => action === move)
    await (answer ? answerDialog(answer) : enter(move))
    passed.push(pin.state.step)
  }
  expect(passed).toEqual(steps)
  // The server and the state are compared separately, as one could change without the other.
  expect(customer.pinCode?.code).toBe(code)
  expect(pin.state.status).toBe(code ? 'SET' : null)
  expect(routeName()).toBe('withdrawal')
  // Reaching the page that waits is the regular end, even after a declined offer, and must not
  // count as giving up.
  expect(abandoned).not.toHaveBeenCalled()
})

it.each<{ way: string; leave: (screen: Screen) => Promise<unknown> }>([
  { way: 'the top bar', leave: ({ closeBar }) => closeBar() },
  { way: 'a link', leave: ({ router }) => router.push({ name: RouteName.HOME }) },
  { way: 'the way back to the very page that waits', leave: ({ router }) => router.push({ name: 'withdrawal' }) },
  {
    way: 'the countdown of a ban',
    leave: async ({ enter, tap }) => {
      // Three wrong codes bring on the ban, whose countdown has the button to close.
      for (const code of ['000001', '000002', '000003']) await enter(code)
      await tap('DUV2_CLOSE')
    },
  },
  {
    way: 'another page when the PIN has just been accepted',
    leave: ({ router, enter }) => {
      // The guard sends the way to the withdrawal home instead. The PIN is right, yet the page
      // that waits is not reached, so its request has to be dropped. Home itself passes the guard,
      // which keeps the redirect from looping.
      router.beforeEach(({ name }) => name !== 'withdrawal' || { name: RouteName.HOME })
      return enter('135790')
    },
  },
])('drops what waited for the PIN when the customer leaves by $way', async ({ leave }) => {
  await logIn('1000002')
  pin.mutations.setPinCodePlace(PinCodePlace.WITHDRAWAL)
  await leave(await openScreen(PinCodeStep.VERIFY))
  await settle()
  expect(abandoned).toHaveBeenCalled()
  // The page and the place go together with the step, or the next flow would inherit them.
  expect(pin.state).toMatchObject({ step: null, routeFrom: null, pinCodePlace: null })
})

it('is not moved by an answer that comes after the customer has left', async () => {
  const customer = await logIn('1000002')
  pin.mutations.setPinCodePlace(PinCodePlace.PIN_CODE_AT_LOGIN_SETTING)
  const { closeBar } = await openScreen(PinCodeStep.VERIFY)
  // Typed without settling: the request is under way when the bar closes the screen.
  await typeKeys('135790')
  await closeBar()
  await settle()
  // Shows that the code did reach the server, so the null step is due to the leaving and not to a
  // request that was never made.
  expect(current.server.backend.journal.count('doVerifyPinCode')).toBe(1)
  expect(pin.state.step).toBeNull()
  // The accepted PIN would have switched this setting off; with the customer gone, that second
  // request must not follow.
  expect(customer.pinCode?.askedAtLogin).toBe(true)
})

it('shows a refused token to nobody who has left, and the next PIN flow nothing of it', async () => {
  await logIn('1000002')
  // A token that the server has not issued, so the reset will be refused.
  pin.mutations.setResetToken({ value: 'old' })
  const { enter, closeBar } = await openScreen(PinCodeStep.CREATE)
  await enter('246801')
  await typeKeys('246801')
  // The screen closes before the refusal arrives, which would otherwise set the step to
  // TOKEN_EXPIRED.
  await closeBar()
  await settle()
  expect(current.server.backend.journal.latest.map(({ operation }) => operation)).toContain('resetPinCodeEmail')
  expect(pin.state.step).toBeNull()
})

it('gives no PIN to a customer who has come while the token of the one before was checked', async () => {
  const customer = await logIn('1000002')
  // Issued by the backend itself, so a refused token cannot be the reason why no PIN is created
  // below.
  const token = current.server.backend.world.outbox.sendLink(customer, 'PIN reset', (token) => token)
  pin.mutations.setResetToken({ value: token })
  const { enter } = await openScreen(PinCodeStep.CREATE)
  await enter('246801')
  // As the token is answered, the session ends and the next customer is in at once. Being logged
  // in is therefore not enough of a check; it has to be the same customer.
  endSessionAtAnswer('resetPinCodeEmail', () => useAuthStore().setLoggedIn(true))
  await enter('246801')
  expect(current.server.backend.journal.count('resetPinCodeEmail')).toBe(1)
  // The check of the token and the creation are two requests, and the second would have given the
  // new customer a PIN.
  expect(current.server.backend.journal.count('doCreatePinCode')).toBe(0)
})

it('tells nobody who has come since that the choice of the customer before was not saved', async () => {
  vi.spyOn(logger, 'error').mockReturnValue()
  await logIn('1000002')
  pin.mutations.setPinCodePlace(PinCodePlace.PIN_CODE_AT_LOGIN_SETTING)
  const { enter } = await openScreen(PinCodeStep.VERIFY)
  // The PIN is accepted and saving the setting fails, which shows a dialog to a customer who is
  // still there.
  current.server.backend.mishaps.add({ kind: 'answer', operation: 'setAdditionalPropsUser', answer: refusal('TECH') })
  endSessionAtAnswer('setAdditionalPropsUser', () => useAuthStore().setLoggedIn(true))
  await enter('135790')
  expect(useDialogsStore().currentDialog).toBeUndefined()
})

it('lets a customer stay on the page that was opened while the PIN of the login was checked', async () => {
  // The rejection is expected: this login waits for the PIN.
  await useUserStore().auth({ username: '1000002', password: 'Pass-1234' }).catch(noop)
  useUserStore().setPinCodeData({ pinCode: '' })
  const { router, routeName } = await openScreen(PinCodeStep.LOGIN, null)
  // With no page to return to, the screen leaves through `closeModal`, so this mock tells whether
  // it tried.
  const close = vi.fn<() => Promise<void>>()
  Object.assign(router, { closeModal: close })
  await typeKeys('135790')
  // The customer moves on before the answer. A close after that would shut the page they have just
  // opened.
  await router.push({ name: RouteName.HOME })
  await settle()
  expect(useAuthStore().isLoggedIn).toBe(true)
  expect(close).not.toHaveBeenCalled()
  expect(routeName()).toBe(RouteName.HOME)
})

it('leaves as soon as somebody is in, although the answer to their PIN was lost', async () => {
  const { mishaps } = current.server.backend
  await useUserStore().auth({ username: '1000002', password: 'Pass-1234' }).catch(noop)
  useUserStore().setPinCodeData({ pinCode: '' })
  const { router, enter } = await openScreen(PinCodeStep.LOGIN, null)
  const close = vi.fn<() => Promise<void>>()
  Object.assign(router, { closeModal: close })
  // The server carries the login out, but its answer does not arrive, so the client takes it for a
  // failure and the screen stays.
  mishaps.add({ kind: 'lost', operation: 'doLoginPinCode' })
  await enter('135790')
  expect(close).not.toHaveBeenCalled()
  // Loading the data again reveals the session, and the open screen has to react to that without
  // another code.
  await useRootStore().fetchData(true)
  await settle()
  expect(close).toHaveBeenCalledOnce()
})

it('leaves when the way back leads to a PIN screen for which nobody asks any more', async () => {
  const { router } = await openScreen(PinCodeStep.LOGIN, null)
  const close = vi.fn<() => Promise<void>>()
  Object.assign(router, { closeModal: close })
  pin.mutations.setStep(null)
  // The hash makes this a different location; a push to the current one would be dropped by the
  // router as a duplicate.
  await router.push({ name: RouteName.PIN_CODE, hash: '#older' })
  expect(close).toHaveBeenCalledOnce()
})

it('shows a ban on a phone whose clock runs ahead, and goes on with the same step after it', async () => {
  await logIn('1000002')
  // The server's clock is one hour behind the phone's. A ban of ten minutes by server time ends
  // fifty minutes ago by the phone, so comparing it with the phone's clock directly would show no
  // ban.
  const serverTime = Date.now() - 3_600_000
  ServerTime.setServerTime(serverTime)
  const answer = refusal('TOO_MANY_ATTEMPTS', { bannedUntil: serverTime + 600_000 })
  // Limited to one answer, so the ban comes from this refusal alone.
  current.server.backend.mishaps.add({ kind: 'answer', operation: 'doDeletePinCode', answer, times: 1 })
  const { screen, enter, tap } = await openScreen(PinCodeStep.DELETE)
  await enter('000001')
  expect(screen.text()).toContain('DUV2_PIN_CODE_RESET_OR_RETRY_WITH_COUNTDOWN')

  // A step that is set during the ban gives way to the countdown, and is remembered as the one to
  // go on with.
  pin.mutations.setStep(PinCodeStep.VERIFY)
  await flushPromises()
  expect(pin.state.step).toBe('COUNTDOWN')

  // One minute ago by the phone's clock, which ends the ban without waiting for it.
  pin.mutations.setBannedUntil(Date.now() - 60_000)
  await flushPromises()
  await tap('DUV2_PIN_CODE_ENTER')
  // It goes on with VERIFY, the step set last, and not with DELETE, where the ban began.
  expect(pin.state).toMatchObject({ step: 'VERIFY', bannedUntil: 0 })
})

it('takes a ban without an end for an ordinary refusal, and no ban over to the next login', async () => {
  // There is no `bannedUntil` in this answer, so a countdown would have nothing to count to.
  const answer = refusal('PIN_CODE_IS_BANNED')
  current.server.backend.mishaps.add({ kind: 'answer', operation: 'doVerifyPinCode', answer })
  await expect(pin.actions.verify('000001')).rejects.toThrow('No')
  expect(pin.state).toMatchObject({ step: null, error: 'No', loading: false })

  pin.mutations.setBannedUntil(Date.now() + 60_000)
  // New data for a PIN login clears the ban, which belonged to the attempt before.
  useUserStore().setPinCodeData({ pinCode: '' })
  expect(pin.state.bannedUntil).toBe(0)
})

it.each([true, false])('switches "PIN at login" only when that is saved: %s', async (isSaved) => {
  vi.spyOn(logger, 'error').mockReturnValue()
  const customer = await logIn('1000002')
  // The setting starts as on, so verifying for this place means switching it off.
  pin.actions.pinCodeRequestedAtLogin()
  const { mishaps } = current.server.backend
  if (!isSaved) mishaps.add({ kind: 'answer', operation: 'setAdditionalPropsUser', answer: refusal('TECH') })
  pin.mutations.setPinCodePlace(PinCodePlace.PIN_CODE_AT_LOGIN_SETTING)
  await (await openScreen(PinCodeStep.VERIFY)).enter('135790')

  // Off after a successful save, still on after a failed one, and the state has to agree with the
  // server in both cases.
  expect(customer.pinCode?.askedAtLogin).toBe(!isSaved)
  expect(pin.state.pinCodeRequestedAtLogin).toBe(!isSaved)
  // The screen has gone and has left this dialog alone.
  expect(useDialogsStore().currentDialog?.dialog.confirmMessage).toBe(isSaved ? undefined : 'DUV2_TECHNICAL_ERROR')
})

it('restores a PIN with the code of an SMS, which is sent once and outlives a failure of the server', async () => {
  const customer = await logIn('1000002')
  const { world, mishaps, journal } = current.server.backend
  await pin.actions.sendRestorePinTokenPhone('SMS')
  // The code is taken from the message in the backend's outbox, as the customer would read it from
  // the phone.
  pin.mutations.setResetToken({ value: world.outbox.latest(customer.phone)?.code ?? '', isPhoneReset: true })
  const { enter } = await openScreen(PinCodeStep.CREATE)
  await enter('246801')
  mishaps.add({ kind: 'answer', operation: 'resetPinCodePhone', answer: refusal('INVALID_CODE') })
  await enter('246801')
  // The screen stays at the repeated code and keeps the token, so the customer can try again
  // without another SMS.
  expect(pin.state).toMatchObject({ step: 'CREATE_CONFIRM', error: 'No' })

  mishaps.clear()
  // Six digits complete the code. The two further keys arrive while it is being handled and must
  // not start a second creation.
  await enter('24680177')
  expect(journal.count('doCreatePinCode')).toBe(1)
  expect(pin.state).toMatchObject({ step: 'MODAL_CREATE_SUCCESS', resetToken: '' })
  // Resetting the code leaves the PIN at login switched on.
  expect(customer.pinCode).toEqual({ code: '246801', askedAtLogin: true })
})

// Both kinds of token end without a PIN but lead to different pages: a refused link returns to the
// page that waited, a refused code goes to the restore page, where a new one can be requested.
it.each([
  { token: 'link', isPhoneReset: false, message: 'Ссылка устарела', leadsTo: 'withdrawal' },
  { token: 'code', isPhoneReset: true, message: 'Код неверен или устарел', leadsTo: RouteName.RESTORE_PIN_PROFILE },
])('creates no PIN with a refused $token, and leads on to $leadsTo', async ({ isPhoneReset, message, leadsTo }) => {
  const customer = await logIn('1000002')
  pin.mutations.setResetToken({ value: 'old', isPhoneReset })
  const { enter, routeName } = await openScreen(PinCodeStep.CREATE)
  await enter('246801')
  await enter('246801')
  // The server's own wording, not a translation key.
  expect(useDialogsStore().currentDialog?.dialog.confirmMessage).toBe(message)
  await answerDialog(DialogAction.MODAL_CLOSE)
  expect(routeName()).toBe(leadsTo)
  // Dropped once refused, or the next creation of a PIN would send it again.
  expect(pin.state.resetToken).toBe('')
  expect(current.server.backend.journal.count('doCreatePinCode')).toBe(0)
  expect(customer.pinCode?.code).toBe('135790')
})

it('opens the restore page to a guest without showing the customer before', async () => {
  await logIn('1000001')
  const auth = useAuthStore()
  // Logged out by the flag alone, so that data of the customer before may still be in the stores.
  auth.setLoggedIn(false)
  const { tap, routeName, router } = await openScreen(PinCodeStep.LOGIN, null)
  await tap('DUV2_PIN_CODE_FORGOT')
  expect(routeName()).toBe(RouteName.RESTORE_PIN)
  // Restoring needs a session for its requests, so the guest gets a temporary one.
  expect(auth).toMatchObject({ isLoggedIn: true, isTemporarySession: true })
  // The temporary session must not bring back what the stores knew of the customer.
  expect(useCustomerDataStore().customerData).toBeNull()

  // No screen is left behind it that would take a PIN for nobody.
  router.back()
  await settle()
  expect(routeName()).not.toBe(RouteName.PIN_CODE)
})

it('tells a customer whose login has expired that no code is sent', async () => {
  // It waits for the PIN.
  await useUserStore().auth({ username: '1000002', password: 'Pass-1234' }).catch(noop)
  const { tap } = await openScreen(PinCodeStep.LOGIN, null)
  await tap('DUV2_PIN_CODE_FORGOT')
  // The session is lost after the restore page has opened, so the request for a code is the first
  // to notice.
  current.server.backend.mishaps.add({ kind: 'session-ended' })
  const message = 'Войдите, чтобы продолжить'
  // The caller gets the failure as a rejection, and the customer sees the same text in a dialog.
  await expect(pin.actions.sendRestorePinTokenPhone('SMS')).rejects.toThrow(message)
  expect(useDialogsStore().currentDialog?.dialog.confirmMessage).toBe(message)
})

it('keeps the session and the waiting request of a customer who has forgotten the PIN', async () => {
  await logIn('1000002')
  const { tap, routeName } = await openScreen(PinCodeStep.VERIFY)
  await tap('DUV2_PIN_CODE_FORGOT')
  expect(routeName()).toBe(RouteName.RESTORE_PIN_PROFILE)
  // Here a real session exists already. Marking it as temporary would log the customer out when
  // the restore page closes.
  expect(useAuthStore().isTemporarySession).toBe(false)
  // As the restore page does when it closes.
  endTemporarySession()
  expect(useAuthStore().isLoggedIn).toBe(true)
  // Restoring the PIN is a detour within the flow, so the withdrawal goes on waiting.
  expect(abandoned).not.toHaveBeenCalled()
})

it('names missing registration entries in the title, for this flow only', async () => {
  await logIn('1000006')
  const { screen, closeBar } = await openScreen(PinCodeStep.CREATE)
  // The title changes once the server has said that entries are missing, which can be after the
  // screen is drawn.
  await vi.waitFor(() => expect(screen.get('h1').text()).toBe('DUV2_PIN_CODE_REG_COMPLETION_TITLE'))
  await closeBar()
  await settle()
  // Both values belong to this flow; left over, they would alter the title or the way on of the
  // next one.
  expect(pin.state).toMatchObject({ showCompleteRegistrationFields: false, pinCodeModalCounter: 0 })

  // The question that comes with this step is still open when the screen goes.
  const next = await openScreen(PinCodeStep.MODAL_CREATE)
  pin.mutations.setStep(PinCodeStep.CREATE)
  // One tick lets the change of step take effect, but does not wait for the server, so the screen
  // closes with the question unanswered.
  await nextTick()
  await next.closeBar()
  await settle()
  // An answer that arrives after the closing must not raise the flag again.
  expect(pin.state.showCompleteRegistrationFields).toBe(false)
})

it('knows of a deleted PIN when the answer to that was lost', async () => {
  const customer = await logIn('1000002')
  // The backend deletes the PIN and the answer is dropped, so the client sees a failure although
  // the change was made.
  current.server.backend.mishaps.add({ kind: 'lost', operation: 'doDeletePinCode' })
  await (await openScreen(PinCodeStep.DELETE)).enter('135790')
  expect(customer.pinCode).toBeNull()
  // The step stays because the request failed for the screen, while the status matches what the
  // server now holds.
  expect(pin.state).toMatchObject({ step: 'DELETE', status: null })
})

it('does not wait for the status after a change, and takes none from before it', async () => {
  await logIn('1000002')
  // Two answers to the same query are held back separately: one from before the deletion, one from
  // after it.
  const before = current.server.holdAnswer('getPinCodeStatus')
  const asked = pin.actions.status()
  // The server has composed its answer while the PIN still existed, so it is out of date once the
  // deletion is done.
  await before.answered
  const after = current.server.holdAnswer('getPinCodeStatus')
  await pin.actions.delete('135790')
  // The deletion has finished although the second status is still held, so it cannot have waited
  // for that.
  expect(pin.state).toMatchObject({ loading: false, status: null })
  before.release()
  await asked
  // The old answer arrives last and says that a PIN is set; taking it would undo the null from the
  // deletion.
  expect(pin.state.status).toBeNull()
  // Let go at the end so that no request is left hanging.
  after.release()
  await settle()
})

it('takes no status that was asked for before the session ended', async () => {
  await logIn('1000002')
  const asked = pin.actions.status()
  useAuthStore().forgotSession()
  // The promise resolves without a value instead of rejecting, so callers need no handling for a
  // session that ended.
  expect(await asked).toBeUndefined()
  expect(pin.state.status).toBeNull()
})
