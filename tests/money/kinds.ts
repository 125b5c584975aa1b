// Every kind of money that the customer can move. The next one is one more entry.
import { BonusCampaignType } from '@/api'
import { useBonusActions } from '@/bonuses/campaigns/useBonusActions'
import { useBonusRefresh } from '@/bonuses/campaigns/useBonusRefresh'
import { useProfileBonusesStore } from '@/bonuses/campaigns/profileBonuses.store'
import { usePointsExchange } from '@/bonuses/loyalty/usePointsExchange'
import { useShopOrder } from '@/bonuses/loyalty/useShopOrder'
import { useBonusModule } from '@/bonuses'
import { useBonusWalletStore } from '@/bonuses/wallet/bonusWallet.store'
import { noop } from '@/core/async'
import { CurrentModal, useBonusWithdrawal } from '@/customer/profile/bonus-wallet/useBonusWithdrawal'
import { useDepositPage } from '@/payments/run/useDepositPage'
import { useErrorDialogs } from '@/payments/run/useErrorDialogs'
import { useSuccessDialogs } from '@/payments/run/useSuccessDialogs'
import { useWithdrawalPage } from '@/payments/run/useWithdrawalPage'
import { usePaymentsModule } from '@/payments/store/payments.module'
import { useCashoutStore } from '@/slip/cashout/cashout.store'
import { BetCashOutMode } from '@/slip/cashout/enums'
import { LeaveBetResultChoice, SlipResultState, TopLevelTabs } from '@/slip/enums'
import { legOf } from '../../backend/betting/bet.ts'
import { bonusOperationsOf } from '../../backend/bonuses/book.ts'
import { paymentsOf, type Direction } from '../../backend/payments/book.ts'
import { Visitor } from '../../backend/testVisitor.ts'
import type { Phone, Told } from './phone'

/** An amount, or the name of what the customer wants. */
export type Wish = string | number

/** What the customer has before them. */
export interface Form {
  /** Fills in what is asked for, and hits the button so often. */
  press: (taps: number) => Promise<unknown>
  read: () => Promise<Told>
  /** Until the result is there, nothing else of this kind can be begun. */
  isBlocked?: () => boolean
}

export interface Kind<Item extends Wish = Wish> {
  name: string
  /** The requests that move the money. */
  operations: readonly string[]
  /** What the customers may want. There are few, so that equal intentions follow each other. */
  wishes: readonly Item[]
  /** Gives the customer what the wish takes. */
  prepare?: (phone: Phone, wish: Item) => void
  open: (phone: Phone, wish: Item) => Promise<Form>
  /** How often the server's books hold this. */
  count: (phone: Phone, wish: Item) => number
}

const defineKind = <Item extends Wish>(kind: Kind<Item>) => kind as unknown as Kind

const countPayments =
  (direction: Direction, systemId: string) =>
  ({ customer }: Phone, amount: number) =>
    paymentsOf(customer).filter(
      (payment) =>
        payment.direction === direction &&
        payment.systemId === systemId &&
        payment.amount === amount &&
        payment.status !== 'PAY_STARTED',
    ).length

/** A payment of one step or several: each is filled in as its form is shown. */
async function openPayment(phone: Phone, path: string, steps: Record<string, Record<string, unknown>>): Promise<Form> {
  const isDeposit = path.startsWith('/deposits')
  const { state } = usePaymentsModule()
  const page = await phone.open(path, () => {
    useErrorDialogs()
    const { isDepositModalShown } = useSuccessDialogs(isDeposit)
    return { ...(isDeposit ? useDepositPage() : useWithdrawalPage()), isDepositModalShown }
  })

  async function press(taps: number): Promise<void> {
    const { formStep } = state
    const values = steps[formStep]
    if (!values) return phone.leave()
    await phone.press(() => page.handleSubmit(values), taps)
    if (state.formStep !== formStep && steps[state.formStep]) await press(taps)
  }

  async function read(): Promise<Told> {
    if (page.isDepositModalShown.value) return 'done'
    return state.redirectUrl ? payAtProvider(phone, state.redirectUrl) : phone.readDialogs()
  }

  return { press, read }
}

/** The provider's page leads back to the application, which says how it went. */
async function payAtProvider(phone: Phone, address: string): Promise<Told> {
  phone.note("pays on the provider's page")
  const { origin, pathname } = new URL(address)
  const { text } = await new Visitor(origin).send('POST', `${pathname}/pay`)
  return text.includes('/depositok') ? 'done' : 'refused'
}

const countOperations =
  (kind: string, read: 'points' | 'credit') =>
  ({ customer }: Phone, amount: number) =>
    bonusOperationsOf(customer).filter((operation) => operation.kind === kind && operation[read] === amount).length

/** Over the slip, which is on every page. */
const slipForm = ({ app, press, random, readDialogs }: Phone, stake: number): Form => ({
  async press(taps) {
    // The server lets a bet on a live event wait.
    if (app.selection.length === 0) await app.tap(app.price(0, 2, { betline: random() < 0.3 ? 'LIVE' : 'PREMATCH' }))
    app.slip.summaryInputChange(String(stake))
    await press(() => app.slip.handleMainButtonClick(), taps)
  },
  async read() {
    const { slip } = app
    if (slip.resultState === SlipResultState.SUCCESS) {
      slip.handleSlipResultLeave(LeaveBetResultChoice.SAVE_ALL)
      return 'done'
    }
    if (slip.resultState === SlipResultState.ERROR) {
      const told = slip.isOutcomeUnknown ? 'unknown' : 'refused'
      slip.resetResultErrorState()
      return told
    }
    if (slip.activeTopTabId !== TopLevelTabs.MY_BETS) return readDialogs()
    slip.selectTopTab(TopLevelTabs.SLIP)
    return 'earlier'
  },
  isBlocked: () => app.slip.resultState !== SlipResultState.INITIAL,
})

export const kinds: readonly Kind[] = [
  defineKind({
    name: 'bets',
    operations: ['makeBatchSlip'],
    wishes: [100, 200, 300],
    open: async (phone, stake) => slipForm(phone, stake),
    count: ({ app, customer }, stake) => app.backend.bets.of(customer).filter((bet) => bet.stake === stake).length,
  }),
  defineKind({
    name: 'cash-outs',
    operations: ['doCashOut'],
    wishes: [501, 502, 503],
    prepare({ app, customer, random }, stake) {
      const { line, world } = app.backend
      const offer = line.offer(app.price(1, 2, { betline: random() < 0.3 ? 'LIVE' : 'PREMATCH' }).runner)
      if (!offer) throw new Error('The line has no such price')
      const bet = { type: 'SINGLE' as const, systemSize: undefined, legs: [legOf(offer)], stake, freebet: undefined }
      world.bets.accept(customer, bet)
    },
    async open(phone, stake) {
      const { slip } = phone.app
      const cashout = useCashoutStore()
      await phone.press(() => slip.loadPendingBets())
      const bet = slip.pendingBets.find((one) => one.stake === stake)
      slip.setCashoutState(true)
      if (bet) await phone.press(() => cashout.init({ betId: bet.betId, betType: 'SINGLE' }))
      return {
        press: (taps) => phone.press(() => cashout.doCashout(), taps),
        async read() {
          // It is not among the open bets any more.
          if (!bet) return 'earlier'
          if (cashout.mode === BetCashOutMode.ERROR) phone.note(`reads "${cashout.errorMessage}"`)
          if (cashout.mode === BetCashOutMode.SUCCESS) return 'done'
          return cashout.mode === BetCashOutMode.ERROR ? 'refused' : phone.readDialogs()
        },
      }
    },
    count: ({ app, customer }, stake) =>
      app.backend.bets.of(customer).filter((bet) => bet.stake === stake && bet.settlement?.outcome === 'CASHED_OUT')
        .length,
  }),
  defineKind({
    name: 'deposits with a new card',
    operations: ['doSubmitDeposit'],
    wishes: [1100, 1200, 1300],
    open: (phone, amount) =>
      openPayment(phone, '/deposits/card', {
        INITIAL: { amount: String(amount), card: 'to_empty' },
        NEW_CARD: { cardnumber: '4300000000001111', cardholder: 'A B', expiration: '12/34', cvc: '123' },
      }),
    count: countPayments('DEPOSIT', 'card'),
  }),
  defineKind({
    name: 'deposits with a saved card',
    operations: ['doSubmitDeposit'],
    wishes: [100, 200, 300],
    open: (phone, amount) =>
      openPayment(phone, '/deposits/card', {
        INITIAL: { amount: String(amount), card: 'demo-card-1' },
        CVC: { cvc: '123' },
      }),
    count: countPayments('DEPOSIT', 'card'),
  }),
  defineKind({
    name: 'withdrawals',
    operations: ['doSubmitWithdrawal'],
    wishes: [100, 200, 300],
    open: (phone, amount) =>
      openPayment(phone, '/withdrawals/wallet', { INITIAL: { amount: String(amount), cupurse: '+7912***0007' } }),
    count: countPayments('WITHDRAWAL', 'wallet'),
  }),
  defineKind({
    name: 'orders in the bonus shop',
    operations: ['doRegisterCustomerOrder'],
    wishes: [301, 302, 303],
    async open(phone, offer) {
      const order = await phone.open(`/shop/${offer}`, () => useShopOrder(() => offer))
      return { press: (taps) => phone.press(order, taps), read: phone.readDialogs }
    },
    count: (phone, offer) => countOperations('ORDER', 'points')(phone, { 301: 400, 302: 900, 303: 700 }[offer] ?? 0),
  }),
  defineKind({
    name: 'exchanges of points',
    operations: ['doEncashBonus'],
    wishes: [1000, 2000, 3000],
    async open(phone, points) {
      const page = await phone.open('/bonus-withdrawals', usePointsExchange)
      page.enter(points)
      return { press: (taps) => phone.press(page.exchange, taps), read: phone.readDialogs }
    },
    count: countOperations('EXCHANGE', 'points'),
  }),
  defineKind({
    name: 'transfers of bonuses',
    operations: ['doWithdrawSportBonus', 'withdrawBonusCBC'],
    wishes: ['sport-transfer', 'game-transfer'],
    prepare: ({ customer }, key) => void customer.bonuses.push(key),
    async open(phone, key) {
      const type = key === 'sport-transfer' ? BonusCampaignType.SPORT : BonusCampaignType.EGS
      const page = await phone.open('/profile/bonuses', () => {
        const refresh = useBonusRefresh(() => type)
        return { ...useBonusActions(refresh), refresh }
      })
      await phone.press(page.refresh.retry)
      const { sportBonuses, egsBonuses } = useProfileBonusesStore()
      const bonus = [...sportBonuses, ...egsBonuses].find((one) => one.campaignType === type && one.transferAmount)
      return {
        press: async (taps) => bonus && phone.press(() => page.collect(bonus), taps),
        async read() {
          // It is not among the customer's bonuses any more.
          if (!bonus) return 'earlier'
          return page.withdrawnAmount.value === undefined ? phone.readDialogs() : 'done'
        },
      }
    },
    count: (phone, key) => countOperations('COLLECTED_BONUS', 'credit')(phone, key === 'sport-transfer' ? 1500 : 840),
  }),
  defineKind({
    name: 'transfers from the bonus wallet',
    operations: ['doWithdrawAllSportBonuses'],
    wishes: ['sport-transfer'],
    prepare: ({ customer }, key) => void customer.bonuses.push(key),
    async open(phone) {
      const { state, actions } = useBonusModule()
      const page = await phone.open('/profile', () => useBonusWithdrawal(() => 'everything', noop))
      await phone.press(() => actions.getBonusWalletTransferAmount())
      const hasBonus = state.bonusWalletTransferAmount > 0
      return {
        async press(taps) {
          page.withdrawBonus(useBonusWalletStore().doWithdrawAllSportBonuses)
          if (hasBonus) await phone.press(page.confirm, taps)
        },
        async read() {
          if (!hasBonus) return 'earlier'
          return page.currentModal.value === CurrentModal.BONUS ? 'done' : phone.readDialogs()
        },
      }
    },
    count: (phone) => countOperations('COLLECTED_BONUS', 'credit')(phone, 1500),
  }),
]
