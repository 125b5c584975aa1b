// Every kind of money that the customer can move. The next one is one more entry.
import { BonusCampaignType } from '@/api'
import { useBonusModule } from '@/bonuses'
import { useProfileBonusesStore } from '@/bonuses/my-bonuses/profileBonuses.store'
import { useBonusActions } from '@/bonuses/my-bonuses/useBonusActions'
import { useBonusRefresh } from '@/bonuses/my-bonuses/useBonusRefresh'
import { usePointsExchange } from '@/bonuses/loyalty/usePointsExchange'
import { useShopOrder } from '@/bonuses/loyalty/useShopOrder'
import { useBonusWalletStore } from '@/bonuses/wallet/bonusWallet.store'
import { noop } from '@/core/async'
import { CurrentModal, useBonusWithdrawal } from '@/customer/profile/bonus-wallet/useBonusWithdrawal'
import { useCashoutStore } from '@/slip/cashout/cashout.store'
import { BetCashOutMode } from '@/slip/cashout/enums'
import { legOf } from '../../backend/betting/bet.ts'
import { bonusOperationsOf } from '../../backend/bonuses/book.ts'
import { paymentsOf } from '../../backend/payments/book.ts'
import type { Direction } from '../../backend/payments/payment.ts'
import { openPayment, pinCode, slipForm, type Form } from './forms'
import type { Phone } from './phone'

/** An amount, or the name of what the customer wants. */
export type Wish = string | number

/**
 * The same wish goes to prepare, open and count, so its value has to single out the same money in
 * the form and in the server's books.
 */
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

/**
 * Item is inferred from the entry, so its functions get numbers or strings without annotations. A
 * kind of numbers does not fit the general Kind, as its functions cannot take a string, hence the
 * cast through unknown. After it the compiler no longer checks that a wish comes from the kind's
 * own list.
 */
const defineKind = <Item extends Wish>(kind: Kind<Item>) => kind as unknown as Kind

/**
 * Takes the fixed part first and returns a function that fits Kind.count. The amount is compared
 * as a number, though openPayment fills the form with a string. Payments still at PAY_STARTED are
 * passed over: of two card deposits of 100, one of them at PAY_STARTED, it counts 1.
 */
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

/**
 * An operation is matched by its kind and one amount, and read says in which field that amount
 * stands: exchanges and orders are looked up by points, collected bonuses by credit.
 */
const countOperations =
  (kind: string, read: 'points' | 'credit') =>
  ({ customer }: Phone, amount: number) =>
    bonusOperationsOf(customer).filter((operation) => operation.kind === kind && operation[read] === amount).length

const toWallet = { cupurse: '+7912***0007' }
const byPhone = { bank: 'harbour', phone: { prefix: '7', suffix: '9120000007' } }

/**
 * Here the wish names the system and the amount stays at 500, so two tries differ in nothing but
 * the system and its account details. A wallet withdrawal of 500 does not raise the count for
 * phone.
 */
export const twoSystems = defineKind({
  name: 'withdrawals of one amount by two systems',
  operations: ['doSubmitWithdrawal'],
  wishes: ['wallet', 'phone'],
  open: (phone, system) =>
    openPayment(phone, `/withdrawals/${system}`, { amount: 500, ...(system === 'phone' ? byPhone : toWallet) }),
  count: (phone, system) => countPayments('WITHDRAWAL', system)(phone, 500),
})

/**
 * The deposit entries share the path and the count, which looks at system and amount but not at
 * the card. The entries for a saved card and for either card also share their amounts, so 100 paid
 * through one of them counts in the other too.
 */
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
    // Puts an open bet straight into the server's books, past the slip, so that there is something
    // to cash out. The stake later serves as its key, and 501 to 503 stay clear of the 100 to 300
    // of the bets entry.
    prepare({ app, customer, random }, stake) {
      const { line, world } = app.backend
      const offer = line.offer(app.price(1, 2, { betline: random() < 0.3 ? 'LIVE' : 'PREMATCH' }).runner)
      if (!offer) throw new Error('The line has no such price')
      const bet = { type: 'SINGLE' as const, systemSize: undefined, legs: [legOf(offer)], stake, freebet: undefined }
      world.bets.accept(customer, bet)
    },
    // The pending bets must be loaded before the search, and the first one with the stake is
    // taken. When none is left, init is skipped and read answers 'earlier' whatever a press did.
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
    // The bet from prepare already has this stake, so the outcome matters as well: with one open
    // bet of 501 the count is 0, and it becomes 1 once that bet is settled as CASHED_OUT.
    count: ({ app, customer }, stake) =>
      app.backend.bets.of(customer).filter((bet) => bet.stake === stake && bet.settlement?.outcome === 'CASHED_OUT')
        .length,
  }),
  defineKind({
    name: 'deposits with a new card',
    operations: ['doSubmitDeposit'],
    wishes: [1100, 1200, 1300],
    open: (phone, amount) => openPayment(phone, '/deposits/card', { amount, card: 'to_empty' }),
    count: countPayments('DEPOSIT', 'card'),
  }),
  defineKind({
    name: 'deposits with a saved card',
    operations: ['doSubmitDeposit'],
    wishes: [100, 200, 300],
    open: (phone, amount) => openPayment(phone, '/deposits/card', { amount, card: 'demo-card-1' }),
    count: countPayments('DEPOSIT', 'card'),
  }),
  defineKind({
    name: 'deposits with either card',
    operations: ['doSubmitDeposit'],
    wishes: [100, 200, 300],
    open: (phone, amount) =>
      openPayment(phone, '/deposits/card', { amount, card: phone.random() < 0.5 ? 'to_empty' : 'demo-card-1' }),
    count: countPayments('DEPOSIT', 'card'),
  }),
  defineKind({
    name: 'withdrawals',
    operations: ['doSubmitWithdrawal'],
    wishes: [100, 200, 300],
    open: (phone, amount) => openPayment(phone, '/withdrawals/wallet', { amount, ...toWallet }),
    count: countPayments('WITHDRAWAL', 'wallet'),
  }),
  defineKind({
    name: 'withdrawals with a code from a message',
    operations: ['doSubmitWithdrawal'],
    wishes: [500, 600, 700],
    open: (phone, amount) => openPayment(phone, '/withdrawals/phone', { amount, ...byPhone }),
    count: countPayments('WITHDRAWAL', 'phone'),
  }),
  twoSystems,
  defineKind({
    name: 'withdrawals that ask for the PIN code',
    operations: ['doSubmitWithdrawal'],
    wishes: [500, 600, 700],
    // Uses the constant that openPayment enters on the PIN screens, so the two cannot drift apart.
    // The void drops the value of the assignment.
    prepare: ({ customer }) => void (customer.pinCode = { code: pinCode, askedAtLogin: false }),
    open: (phone, amount) => openPayment(phone, '/withdrawals/card', { amount, card: 'demo-card-1' }),
    count: countPayments('WITHDRAWAL', 'card'),
  }),
  defineKind({
    name: 'orders in the bonus shop',
    operations: ['doRegisterCustomerOrder'],
    wishes: [301, 302, 303],
    async open(phone, offer) {
      const order = await phone.open(`/shop/${offer}`, () => useShopOrder(() => offer))
      return { press: (taps) => phone.press(order, taps), read: phone.readDialogs }
    },
    // The count goes by the points of an order and not by the offer, so the wish is turned into
    // its price: 302 is looked up as 900. This tells the offers apart because no two prices here
    // are equal. An offer missing from the table is looked up as 0 points.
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
    // The bonus is looked for after retry, since the store's lists are read at that moment and not
    // again. One without a transferable amount is passed over. What was found serves both press
    // and read.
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
    // Whether there is anything to transfer is decided here, by the amount fetched after the page
    // has opened, and does not change with later presses.
    async open(phone) {
      const { state, actions } = useBonusModule()
      const page = await phone.open('/profile', () => useBonusWithdrawal(() => 'everything', noop))
      await phone.press(() => actions.getBonusWalletTransferAmount())
      const hasBonus = state.bonusWalletTransferAmount > 0
      return {
        // withdrawBonus is handed the request and runs once per press; the taps fall on confirm
        // alone. With an amount of 0 nothing is confirmed.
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
    // The same kind and credit as a sport-transfer in the entry above, so a transfer made through
    // either one shows in both counts.
    count: (phone) => countOperations('COLLECTED_BONUS', 'credit')(phone, 1500),
  }),
]
