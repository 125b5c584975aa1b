/*
 * Checks that a customer hears of a success as soon as the answer to the action itself is in, even
 * if the requests that follow it hang, and that nobody hears of it after a logout. Each row of the
 * table opens a page and hands over its action; the shared press runs that action against a
 * replaced fetch and stops with the server's answer held back. A test then changes the scene,
 * calls release to let the answer through, and calls end so that the hanging requests can finish.
 */
import { BonusCampaignType } from '@/api'
import { useBonusWalletStore, useProfileBonusesStore } from '@/bonuses'
import { useBonusActions } from '@/bonuses/my-bonuses/useBonusActions'
import { useBonusRefresh } from '@/bonuses/my-bonuses/useBonusRefresh'
import { usePointsExchange } from '@/bonuses/loyalty/usePointsExchange'
import { useShopOrder } from '@/bonuses/loyalty/useShopOrder'
import { useBonusRefusal } from '@/bonuses/promotion-page/participation/useBonusRefusal'
import { usePromotionsStore } from '@/bonuses/promotions/promotions.store'
import { useAuthStore } from '@/core/app/stores/session'
import { onPage } from '@/core/app/testing/onPage'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { Deferred, noop } from '@/core/async'
import { useCustomerHistoryStore } from '@/history'
import { useWithdrawalCancel } from '@/history/details/useWithdrawalCancel'
import { defaultCustomerHistoryRequest } from '@/history/records'
import { describe, expect, it, vi } from 'vitest'
import { addPayment } from '../../backend/payments/book.ts'
import { CurrentModal, useBonusWithdrawal } from '@/customer/profile/bonus-wallet/useBonusWithdrawal'
import { useProfileInTests } from '@/customer/profile/testing/profileForTests'

const { server, settle } = useProfileInTests()

/**
 * What a row gives to the shared press. The request under test must not be sent before press is
 * called, because open runs while fetch is not yet replaced.
 */
interface OpenPage {
  page: { unmount: () => void }
  press: () => unknown
  /** The page's own window tells of the success, and not a dialog. */
  hasTold?: () => boolean
}

const router = { backAsync: async () => {}, back: noop }
const shownDialog = () => useDialogsStore().currentDialog?.dialog

/**
 * The bonuses are fetched before the page is mounted, as find looks them up in the store without a
 * check: an id that is not there would reach the action as undefined.
 */
async function openBonuses() {
  const bonuses = useProfileBonusesStore()
  await bonuses.fetchBonuses()
  const find = (id: number) => bonuses.sportBonuses.find(({ bonusId }) => bonusId === id)!
  return { ...onPage(() => useBonusActions(useBonusRefresh(() => BonusCampaignType.SPORT))), find }
}

/** All that customers do to their points and bonuses, and to requested withdrawals. */
describe.each<{ what: string; request: string; isAsked?: boolean; open: () => Promise<OpenPage> }>([
  {
    what: 'an exchange of points',
    request: 'doEncashBonus',
    async open() {
      const { page, used } = onPage(usePointsExchange, router)
      await settle()
      return { page, press: used.exchange }
    },
  },
  {
    what: 'an order in the shop',
    request: 'doRegisterCustomerOrder',
    async open() {
      const { page, used } = onPage(() => useShopOrder(() => 301), router)
      return { page, press: used }
    },
  },
  {
    what: 'a collected bonus',
    request: 'doWithdrawSportBonus',
    isAsked: true,
    async open() {
      const { page, used, find } = await openBonuses()
      const hasTold = () => used.withdrawnAmount.value !== undefined
      return { page, press: () => used.collect(find(910)), hasTold }
    },
  },
  {
    what: 'the bonus wallet',
    request: 'doWithdrawAllSportBonuses',
    async open() {
      const { page, used } = onPage(() => useBonusWithdrawal(() => '1 500 ₽', noop))
      used.withdrawBonus(useBonusWalletStore().doWithdrawAllSportBonuses)
      return { page, press: used.confirm, hasTold: () => used.currentModal.value === CurrentModal.BONUS }
    },
  },
  {
    what: 'a bonus refused in the list',
    request: '"preview":false',
    isAsked: true,
    // The row's request is a piece of the body and not an operation name, so a request that lacks
    // "preview":false passes without being held.
    async open() {
      const { page, used, find } = await openBonuses()
      return { page, press: () => used.refuse(find(901)) }
    },
  },
  {
    what: 'a bonus refused on its promotion',
    request: '"preview":false',
    isAsked: true,
    async open() {
      const promotions = usePromotionsStore()
      await promotions.loadPromotionDetails('first-step')
      const { page, used } = onPage(() => useBonusRefusal(() => promotions.promotion!))
      return { page, press: used.refuse }
    },
  },
  {
    what: 'a withdrawal called back',
    request: 'doWithdrawalCancel',
    isAsked: true,
    // The list is loaded first because the payment to call back is its first item. It exists by
    // then: press adds the waiting withdrawal of 777 before it calls open.
    async open() {
      const history = useCustomerHistoryStore()
      const request = { ...defaultCustomerHistoryRequest, filter: 'ALL_WITHDRAWALS' } as const
      const reload = () => history.updateCustomerHistory(request)
      await reload()
      const [payment] = history.historyItems
      const { page, used } = onPage(() => useWithdrawalCancel({ reload }))
      return { page, press: () => used(payment!) }
    },
  },
])('$what', ({ request, isAsked, open }) => {
  /** Presses, and holds the answer back. Once it is released, the back end answers nothing else until the end. */
  async function press() {
    const customer = await server.logIn('1000007')
    customer.points = 5000
    const withdrawal = { direction: 'WITHDRAWAL', systemId: 'card', amount: 777, status: 'PAY_WAITING' } as const
    addPayment(customer, { ...withdrawal, date: Date.now() })
    const opened = await open()
    const send = fetch
    const [answered, released, over] = [new Deferred(), new Deferred(), new Deferred()]
    let isHanging = false
    // The matching request reaches the server and is carried out; its answer alone is held.
    // Requests made before the release still pass. The flag is set just before the answer is
    // returned, so whatever the application asks in response to it waits for end.
    vi.stubGlobal('fetch', async (address: string, init: { body?: string }) => {
      if (isHanging) await over.promise
      if (!init.body?.includes(request)) return send(address, init)
      const response = await send(address, init)
      answered.resolve()
      await released.promise
      isHanging = true
      return response
    })
    // Not awaited, since the action cannot finish before release, which the test calls later.
    void opened.press()
    // These actions put a question first, and without the confirmation the request would not go
    // out and answered would stay pending.
    if (isAsked) {
      await vi.waitUntil(shownDialog)
      useDialogsStore().callAction(shownDialog()!.id, DialogAction.CONFIRM)
    }
    await answered.promise
    return { ...opened, release: () => released.resolve(), end: () => over.resolve() }
  }

  it.each([
    { place: 'where the customer is', isLeft: false },
    { place: 'on the next page', isLeft: true },
  ])('is told $place, though no reload is answered', async ({ isLeft }) => {
    const { page, hasTold, release, end } = await press()
    if (isLeft) page.unmount()
    release()
    // The page's own window counts only while the page is there. After an unmount, or in rows
    // without hasTold, a dialog with the success icon has to appear, and it must do so before end
    // is called.
    await vi.waitFor(() => expect((!isLeft && hasTold?.()) || shownDialog()?.iconKind === 'success').toBe(true))
    end()
    await settle()
  })

  // The logout falls between the server's answer and its arrival in the application. Everything is
  // then let through and settled before the check, so a dialog that came late would still be seen.
  it('is not told to the next customer', async () => {
    const { release, end } = await press()
    useAuthStore().setLoggedIn(false)
    release()
    end()
    await settle()
    expect(shownDialog()).toBeUndefined()
  })
})
