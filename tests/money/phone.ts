// One customer's phone: the application's stores, pages and client, with a back end that belongs to it.
import { resetApiClients } from '@/api/client/clients'
import { useI18nStore } from '@/core/app/i18n'
import { resetRootStore } from '@/core/app/stores/modules'
import { useRootStore } from '@/core/app/stores/root'
import { useAuthStore } from '@/core/app/stores/session'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { useGlobalErrorHandler } from '@/core/app/ui-state/error-handler'
import { useSnackbarsStore } from '@/core/app/ui-state/snackbars'
import { useThemeStore } from '@/core/app/ui-state/theme'
import { noop } from '@/core/async'
import { AppBusEvent, resetEventsBus, useEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import { useUserStore } from '@/customer/session'
import { useAnalytics } from '@/device/services/analytics'
import { handleRejection } from '@/shell/boot/globalHandlers'
import { useIdentificationStateStore } from '@/identification'
import { useSlipInTests } from '@/slip/testing/slipForTests'
import { mount } from '@vue/test-utils'
import { createPinia, disposePinia, getActivePinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, onTestFinished, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import type { Customer } from '../../backend/customers.ts'
import { mishaps, type Mishap } from './mishaps'

/**
 * What the customer reads after a press:
 * - `done` or `refused`: that it has happened, or has not;
 * - `look`: that they should look into their history, or that an earlier try has succeeded;
 * - `nothing`: neither, so they try again.
 */
export type Told = 'done' | 'refused' | 'look' | 'nothing'

const login = '1000007'

/** Texts are their keys. */
const leadsToHistory = /OUTCOME_UNKNOWN/
const tellsNothing =
  /CONNECTION_ERROR|ACCESS_DENIED|Ошибка соединения|ошибка при подключении|Войдите|временно недоступен/
const callsItFailed = /DUV2_DEPFAIL_TITLE|DUV2_DEPOSIT_ERROR/
/** Questions on the way, and what this customer answers. */
const answers: Readonly<Record<string, DialogAction>> = {
  DUV2_SET_PIN_CODE_TITLE: DialogAction.SECONDARY_CLICK,
  DUV2_BONUS_OUTPUT: DialogAction.CONFIRM,
}

/** Call it once in a test file, outside the tests. */
export function usePhone() {
  const app = useSlipInTests()
  let struck: { operation: string; mishaps: Mishap[] } = { operation: '', mishaps: [] }
  let requests = 0
  let closePage: (() => void) | undefined

  /** Only this operation of its batch is turned away. */
  const refuse = (errorCode: string) =>
    app.answerNext(struck.operation, { errors: [{ extensions: { errorCode, message: 'Not now' } }] })
  const tellFailure = (reason: unknown) =>
    handleRejection({ reason, preventDefault: noop } as unknown as PromiseRejectionEvent)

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
      const isStruck = struck.operation && init.body?.includes(`query ${struck.operation}`)
      const mishap = isStruck ? struck.mishaps.shift() : undefined
      return mishap ? mishap(() => send(address, init), refuse) : send(address, init)
    })
    vi.spyOn(logger, 'sendLog').mockReturnValue()
    vi.spyOn(useAnalytics(), 'push').mockReturnValue()
    vi.spyOn(useAnalytics(), 'loginSuccess').mockReturnValue()
    await start()
    await phone.logIn()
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
    /** Another number means that the page has been left. */
    visit: 0,
    /** How often the customer's finger hits a button at each press. */
    taps: 1,

    get customer(): Customer {
      return app.backend.world.customers.find(login)!
    },
    get isLoggedIn(): boolean {
      return useAuthStore().isLoggedIn
    },

    /** Enough of everything for the next intention. */
    refill() {
      const { customer } = phone
      app.backend.world.customers.changeBalance(customer, 1_000_000 - customer.balance, Date.now())
      customer.points = 1_000_000
    },

    /** The next requests for the operation meet these mishaps, one each. */
    async struckBy<Result>(operation: string, names: readonly string[], act: () => Promise<Result>): Promise<Result> {
      struck = { operation, mishaps: names.map((name) => mishaps[name]!) }
      const result = await act()
      struck = { operation: '', mishaps: [] }
      return result
    },

    /** Only what is in the device's storage is left, and the session, whose cookie the web view keeps. */
    async restart() {
      phone.leave()
      disposePinia(getActivePinia()!)
      resetApiClients()
      resetEventsBus()
      resetRootStore()
      sessionStorage.clear()
      setActivePinia(createPinia())
      useEventsBus().initialize()
      useThemeStore()
      await start()
      await app.finish(useRootStore().awaitFirstAnswer())
      if (phone.isLoggedIn) await phone.press(() => useUserStore().loadUserData())
      await phone.press(() => useIdentificationStateStore().initState())
    },

    /** Time passes, and the refresh of the settings finds out whether the session still stands. */
    async wait(minutes: number) {
      vi.setSystemTime(Date.now() + minutes * 60_000)
      await phone.press(() => useRootStore().fetchData(true))
      await phone.readDialogs()
    },

    async logIn() {
      phone.leave()
      await phone.press(() => useUserStore().auth({ username: login, password: 'Pass-1234' }))
      await phone.press(() => useIdentificationStateStore().initState())
    },

    async logOut() {
      phone.leave()
      await phone.press(() => useUserStore().signOut())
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
      const router = createRouter({
        history: createMemoryHistory(),
        routes: [{ path: '/:section/:name?', component: { render: () => null } }],
      })
      await router.push(path)
      const verbs = {
        getParam: (name: string) => router.currentRoute.value.params[name],
        getName: () => undefined,
        isPopStateDetected: () => false,
        back: noop,
        backAsync: async () => {},
      }
      let used!: Used
      const setup = () => {
        used = use()
        return () => null
      }
      const page = mount(
        { setup },
        {
          global: { plugins: [Object.assign(router, verbs)], config: { errorHandler: tellFailure } },
        },
      )
      closePage = () => page.unmount()
      await phone.rest()
      return used
    },

    /** Ends when the phone rests, which may be before the action has ended: it may wait for the customer. */
    async press(action: () => unknown) {
      // Nobody presses twice within one millisecond of the clock, which stands still in between.
      vi.setSystemTime(Date.now() + 1000)
      for (let tap = 0; tap < phone.taps; tap += 1) void Promise.resolve().then(action).catch(tellFailure)
      await phone.rest()
    },

    /** Notices of a lost connection are answered on the way. */
    async rest() {
      let before: number
      do {
        before = requests
        await app.settle()
      } while (requests !== before)
      const [bar] = useSnackbarsStore().snackbars
      if (!bar) return
      await (phone.random() < 0.5 ? bar.accept?.action() : bar.cancel?.action?.())
      await useSnackbarsStore().hide(bar.id)
      await phone.rest()
    },

    /** Reads all dialogs and closes them. */
    async readDialogs(): Promise<Told> {
      const dialogs = useDialogsStore()
      const told: Told[] = []
      for (let entry = dialogs.currentDialog; entry; entry = dialogs.currentDialog) {
        const { id, title = '', confirmMessage = '', iconKind } = entry.dialog
        const text = `${title} ${confirmMessage}`
        const answer = answers[title]
        if (!answer) phone.note(`reads "${text}"`)
        if (answer) phone.note(`answers "${title}"`)
        else if (leadsToHistory.test(text)) told.push('look')
        else if (iconKind === 'success') told.push('done')
        else if (callsItFailed.test(title) || !tellsNothing.test(text)) told.push('refused')
        dialogs.callAction(id, answer ?? DialogAction.MODAL_CLOSE)
        await phone.rest()
      }
      return told[0] ?? 'nothing'
    },

    note: (_event: string) => {},
  }
  return phone
}

export type Phone = ReturnType<typeof usePhone>
