// Every kind of money that the customer can move. The next one is one more entry.
import { BonusCampaignType } from '@/api'
import { useBonusActions } from '@/bonuses/campaigns/useBonusActions'
import { useBonusRefresh } from '@/bonuses/campaigns/useBonusRefresh'
import { useProfileBonusesStore } from '@/bonuses/campaigns/profileBonuses.store'
import { usePointsExchange } from '@/bonuses/loyalty/usePointsExchange'
import { useShopOrder } from '@/bonuses/loyalty/useShopOrder'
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

export interface Kind<Item extends Wish = Wish> {
  name: string
  /** The request that moves the money. */
  operation: string
  /** What the customer may want. There are few, so that equal intentions follow each other. */
  wishes: readonly Item[]
  /** Gives the customer what the wish takes. */
  prepare?: (phone: Phone, wish: Item) => void
  /** Opens the page, and gives what the customer does on it: to fill in what it shows, to press, and to read. */
  open: (phone: Phone, wish: Item) => Promise<() => Promise<Told>>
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
async function openPayment(phone: Phone, path: string, steps: Record<string, Record<string, unknown>>) {
  const isDeposit = path.startsWith('/deposits')
  const { state } = usePaymentsModule()
  const page = await phone.open(path, () => {
    useErrorDialogs()
    const { isDepositModalShown } = useSuccessDialogs(isDeposit)
    return { ...(isDeposit ? useDepositPage() : useWithdrawalPage()), isDepositModalShown }
  })
  return async function pay(): Promise<Told> {
    const values = steps[state.formStep]
    if (!values) {
      phone.note('finds no form')
      await phone.wait(1)
      phone.leave()
      return 'nothing'
    }
    const step = state.formStep
    await phone.press(() => page.handleSubmit(values))
    if (page.isDepositModalShown.value) return 'done'
    const told = await phone.readDialogs()
    if (told !== 'nothing') return told
    if (state.redirectUrl) return payAtProvider(phone, state.redirectUrl)
    return state.formStep && state.formStep !== step ? pay() : told
  }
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

export const kinds: readonly Kind[] = [
  defineKind({
    name: 'bets',
    operation: 'makeBatchSlip',
    wishes: [100, 200, 300],
    async open({ app, press }, stake) {
      if (app.selection.length === 0) await app.tap(app.price(0))
      return async () => {
        const { slip } = app
        slip.summaryInputChange(String(stake))
        await press(() => slip.handleMainButtonClick())
        if (slip.resultState === SlipResultState.SUCCESS) {
          slip.handleSlipResultLeave(LeaveBetResultChoice.SAVE_ALL)
          return 'done'
        }
        if (slip.resultState === SlipResultState.ERROR) {
          const told = slip.lastBetTimeStamp === null ? 'refused' : 'look'
          slip.resetResultErrorState()
          return told
        }
        return slip.activeTopTabId === TopLevelTabs.MY_BETS ? 'look' : 'nothing'
      }
    },
    count: ({ app, customer }, stake) => app.backend.bets.of(customer).filter((bet) => bet.stake === stake).length,
  }),
  defineKind({
    name: 'cash-outs',
    operation: 'doCashOut',
    wishes: [500, 600, 700],
    prepare({ app, customer }, stake) {
      const { line, world } = app.backend
      const offer = line.offer(app.price(1).runner)
      if (!offer) throw new Error('The line has no such price')
      const bet = { type: 'SINGLE' as const, systemSize: undefined, legs: [legOf(offer)], stake, freebet: undefined }
      world.bets.accept(customer, bet)
    },
    async open(phone, stake) {
      const { app, press } = phone
      const cashout = useCashoutStore()
      await press(() => app.slip.loadPendingBets())
      const bet = app.slip.pendingBets.find((one) => one.stake === stake)
      app.slip.setCashoutState(true)
      if (bet) await press(() => cashout.init({ betId: bet.betId, betType: 'SINGLE' }))
      return async () => {
        if (!bet) return 'look'
        await press(() => cashout.doCashout())
        if (cashout.mode === BetCashOutMode.DEFAULT) return phone.readDialogs()
        if (cashout.mode === BetCashOutMode.ERROR) phone.note(`reads "${cashout.errorMessage}"`)
        const told = cashout.mode === BetCashOutMode.SUCCESS ? 'done' : 'refused'
        cashout.finish()
        return told
      }
    },
    count: ({ app, customer }, stake) =>
      app.backend.bets.of(customer).filter((bet) => bet.stake === stake && bet.settlement?.outcome === 'CASHED_OUT')
        .length,
  }),
  defineKind({
    name: 'deposits with a new card',
    operation: 'doSubmitDeposit',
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
    operation: 'doSubmitDeposit',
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
    operation: 'doSubmitWithdrawal',
    wishes: [100, 200, 300],
    open: (phone, amount) =>
      openPayment(phone, '/withdrawals/wallet', { INITIAL: { amount: String(amount), cupurse: '+7912***0007' } }),
    count: countPayments('WITHDRAWAL', 'wallet'),
  }),
  defineKind({
    name: 'orders in the bonus shop',
    operation: 'doRegisterCustomerOrder',
    wishes: [301, 302, 303],
    async open(phone, offer) {
      const order = await phone.open(`/shop/${offer}`, () => useShopOrder(() => offer))
      return async () => {
        await phone.press(order)
        return phone.readDialogs()
      }
    },
    count: (phone, offer) => countOperations('ORDER', 'points')(phone, { 301: 400, 302: 900, 303: 700 }[offer] ?? 0),
  }),
  defineKind({
    name: 'exchanges of points',
    operation: 'doEncashBonus',
    wishes: [1000, 2000, 3000],
    async open(phone, points) {
      const page = await phone.open('/bonus-withdrawals', usePointsExchange)
      return async () => {
        page.enter(points)
        await phone.press(page.exchange)
        return phone.readDialogs()
      }
    },
    count: countOperations('EXCHANGE', 'points'),
  }),
  defineKind({
    name: 'transfers of bonuses',
    operation: 'doWithdrawSportBonus',
    wishes: ['sport-transfer'],
    prepare: ({ customer }, key) => void customer.bonuses.push(key),
    async open(phone) {
      const page = await phone.open('/profile/bonuses', () => {
        const refresh = useBonusRefresh(() => BonusCampaignType.SPORT)
        return { ...useBonusActions(refresh), refresh }
      })
      await phone.press(page.refresh.retry)
      const bonus = useProfileBonusesStore().sportBonuses.find(({ transferAmount }) => transferAmount)
      return async () => {
        if (!bonus) return 'look'
        await phone.press(() => page.collect(bonus))
        const told = await phone.readDialogs()
        return page.withdrawnAmount.value === undefined ? told : 'done'
      }
    },
    count: (phone) => countOperations('COLLECTED_BONUS', 'credit')(phone, 1500),
  }),
]
