// A phone with the application's stores, pages and client, and a back end that belongs to it.
import { resetApiClients } from '@/api/client/clients'
import { useI18nStore } from '@/core/app/i18n'
import { useRootStore } from '@/core/app/stores/root'
import { useAuthStore } from '@/core/app/stores/session'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { useGlobalErrorHandler } from '@/core/app/ui-state/error-handler'
import { useSnackbarsStore } from '@/core/app/ui-state/snackbars'
import { useThemeStore } from '@/core/app/ui-state/theme'
import { restartApp } from '@/core/app/testing/endApp'
import { Deferred, noop } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import { RouteName } from '@/core/routing'
import { useUserStore } from '@/customer/session'
import { useAnalytics } from '@/device/services/analytics'
import { useIdentificationStateStore } from '@/identification'
import { handleRejection } from '@/shell/boot/globalHandlers'
import { useSlipStore } from '@/slip/slip.store'
import { useSlipInTests } from '@/slip/testing/slipForTests'
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, onTestFinished, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import type { Customer } from '../../backend/customers.ts'
import { mishaps } from './mishaps'

/**
 * What the customer reads:
 * - `done` or `refused`: that it has happened, or has not;
 * - `earlier`: that an earlier try has done it, or a list of what they have done;
 * - `unknown`: that nobody knows, and that the history will tell;
 * - `nothing`: nothing of that.
 */
export type Told = 'done' | 'refused' | 'earlier' | 'unknown' | 'nothing'

/** Both have a saved card, and both may play. */
const customers = ['1000007', '1000001'] as const

// Texts are their keys, except those that the server sends or the application brings along.
const saysUnknown = /OUTCOME_UNKNOWN|Мы не знаем, прошла ли/
const saysEarlier = /ALREADY_SENT|операция уже отправлена/
const callsItFailed = /DUV2_DEPFAIL_TITLE|DUV2_DEPOSIT_ERROR/
const isAboutConnection = /CONNECTION_ERROR|ошибка при подключении|временно недоступен/
const isAboutSession = /ACCESS_DENIED|Войдите/

/** Questions between a press and its result, and what these customers answer. */
const answers: Readonly<Record<string, DialogAction>> = {
  DUV2_SET_PIN_CODE_TITLE: DialogAction.SECONDARY_CLICK,
  DUV2_BONUS_OUTPUT: DialogAction.CONFIRM,
}

const tellFailure = (reason: unknown) =>
  handleRejection({ reason, preventDefault: noop } as unknown as PromiseRejectionEvent)

/** What components expect around them. */
async function createFrame(path: string) {
  const component = { render: () => null }
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [
      { path: '/pin', name: RouteName.PIN_CODE_PROFILE, component },
      { path: '/:section?/:name?', component },
    ],
  })
  await router.push(path)
  const verbs = {
    getParam: (name: string) => router.currentRoute.value.params[name],
    getName: () => router.currentRoute.value.name,
    isPopStateDetected: () => false,
    back: noop,
    backAsync: async () => {},
  }
  return { plugins: [Object.assign(router, verbs)], config: { errorHandler: tellFailure } }
}

/** Call it once in a test file, outside the tests. */
export function usePhone() {
  const app = useSlipInTests()
  let struck = { operations: [] as readonly string[], mishaps: [] as string[] }
  let requests = 0
  let later = new Deferred()
  let closePage: (() => void) | undefined

  beforeEach(async () => {
    const runners = process.listeners('unhandledRejection')
    process.removeAllListeners('unhandledRejection').on('unhandledRejection', tellFailure)
    onTestFinished(() => {
      process.off('unhandledRejection', tellFailure)
      for (const runner of runners) process.on('unhandledRejection', runner)
    })
    const send = fetch
    vi.stubGlobal('fetch', (address: string, init: { body?: string }) => {
      requests += 1
      const operation = struck.operations.find((name) => init.body?.includes(`query ${name}`))
      const mishap = mishaps[(operation && struck.mishaps.shift()) || '']
      if (!operation || !mishap) return send(address, init)
      return mishap({
        send: () => send(address, init),
        refuse: (errorCode) =>
          app.answerNext(operation, { errors: [{ extensions: { errorCode, message: 'Not now' } }] }),
        untilLater: () => later.promise,
      })
    })
    vi.spyOn(logger, 'sendLog').mockReturnValue()
    vi.spyOn(useAnalytics(), 'push').mockReturnValue()
    vi.spyOn(useAnalytics(), 'loginSuccess').mockReturnValue()
    await start()
  })
  afterEach(() => phone.leave())

  async function start() {
    vi.spyOn(useI18nStore(), 'getTranslationFunction').mockReturnValue((key: string) => key)
    await useSnackbarsStore().setHolderMounted(true)
    const { handleError } = useGlobalErrorHandler({ push: async () => {} })
    useEventsBus().on(AppBusEvent.API_ERROR, ({ error }) => handleError(error))
  }

  const phone = {
    app,
    random: Math.random,
    /** Whose hands it is in. */
    login: customers[0] as string,
    /** Another number means that the page has been left. */
    visit: 0,
    note: (_event: string) => {},

    get customer(): Customer {
      return app.backend.world.customers.find(phone.login)!
    },

    /** Enough of everything for the next intention. */
    refill() {
      const { customer } = phone
      app.backend.world.customers.changeBalance(customer, 1_000_000 - customer.balance, Date.now())
      customer.points = 1_000_000
    },

    /** The next requests for these operations meet these mishaps, one each. */
    strike(operations: readonly string[], names: readonly string[]) {
      struck = { operations, mishaps: [...names] }
    },

    /** Only what is in the device's storage is left, and the session, whose cookie the web view keeps. */
    async restart() {
      phone.leave()
      const now = Date.now()
      vi.clearAllTimers()
      vi.setSystemTime(now)
      resetApiClients()
      sessionStorage.clear()
      restartApp()
      useThemeStore()
      await start()
      await app.finish(useRootStore().awaitFirstAnswer())
      // It is on every page, and restores what it held.
      useSlipStore()
      if (useAuthStore().isLoggedIn) await phone.press(() => useUserStore().loadUserData())
      await phone.press(() => useIdentificationStateStore().initState())
    },

    async logIn() {
      if (useAuthStore().isLoggedIn) return
      phone.leave()
      await phone.press(() => useUserStore().auth({ username: phone.login, password: 'Pass-1234' }))
      await phone.press(() => useIdentificationStateStore().initState())
    },

    async logOut() {
      phone.leave()
      await phone.press(() => useUserStore().signOut())
    },

    /** Logs out; the next to log in is the other customer. */
    async passOn() {
      // Else it would arrive in the session of the other.
      await phone.receiveLate()
      await phone.logOut()
      phone.login = phone.login === customers[0] ? customers[1] : customers[0]
    },

    /** Leaves the page that is open. */
    leave() {
      phone.visit += 1
      closePage?.()
      closePage = undefined
    },

    /** Opens a page, without drawing it. */
    async open<Used>(path: string, use: () => Used): Promise<Used> {
      phone.leave()
      let used!: Used
      const setup = () => {
        used = use()
        return () => null
      }
      const page = mount({ setup }, { global: await createFrame(path) })
      closePage = () => page.unmount()
      await phone.rest()
      return used
    },

    /** Ends when the phone rests, which may be before the action has ended: it may wait for the customer. */
    async press(action: () => unknown, taps = 1) {
      // The clock stands still, and nobody presses twice within one of its milliseconds.
      vi.setSystemTime(Date.now() + 1000)
      for (let tap = 0; tap < taps; tap += 1) void Promise.resolve().then(action).catch(tellFailure)
      await phone.rest()
    },

    /** Until nothing is asked any more. What the application asks the customer on the way is answered. */
    async rest(): Promise<void> {
      let before: number
      do {
        before = requests
        await app.settle()
      } while (requests !== before)

      const [bar] = useSnackbarsStore().snackbars
      if (bar) {
        await (phone.random() < 0.5 ? bar.accept?.action() : bar.cancel?.action?.())
        await useSnackbarsStore().hide(bar.id)
        return phone.rest()
      }
      const { currentDialog, callAction } = useDialogsStore()
      const answer = answers[currentDialog?.dialog.title ?? '']
      if (!currentDialog || !answer) return
      callAction(currentDialog.dialog.id, answer)
      return phone.rest()
    },

    /** What is late arrives now. */
    async receiveLate() {
      later.resolve()
      later = new Deferred()
      await phone.rest()
    },

    /** Time passes, and the refresh of the settings finds out whether the session still stands. */
    async wait(minutes: number) {
      vi.setSystemTime(Date.now() + minutes * 60_000)
      await phone.press(() => useRootStore().fetchData(true))
    },

    /** Reads all dialogs and closes them. */
    async readDialogs(): Promise<Told> {
      const dialogs = useDialogsStore()
      const told: Told[] = []
      for (let entry = dialogs.currentDialog; entry; entry = dialogs.currentDialog) {
        const { id, title = '', confirmMessage = '', iconKind } = entry.dialog
        const text = `${title} ${confirmMessage}`
        phone.note(`reads "${text.trim()}"`)
        if (saysUnknown.test(text)) told.push('unknown')
        else if (saysEarlier.test(text)) told.push('earlier')
        else if (iconKind === 'success') told.push('done')
        else if (callsItFailed.test(title)) told.push('refused')
        else if (!isAboutConnection.test(text) && !isAboutSession.test(text)) told.push('refused')
        dialogs.callAction(id, DialogAction.MODAL_CLOSE)
        await phone.rest()
      }
      // Two tries may be told of at once. Who learns what became of one does not heed that nobody knew of the other.
      return told.find((one) => one !== 'unknown') ?? told[0] ?? 'nothing'
    },
  }
  return phone
}

export type Phone = ReturnType<typeof usePhone>
