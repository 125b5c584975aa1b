import { usePinCodeModule } from '@/customer/session/pin/pinCode.module'
import { useDepositPage } from '@/payments/run/useDepositPage'
import { useErrorDialogs } from '@/payments/run/useErrorDialogs'
import { useSuccessDialogs } from '@/payments/run/useSuccessDialogs'
import { useWithdrawalPage } from '@/payments/run/useWithdrawalPage'
import { usePaymentsModule } from '@/payments/store/payments.module'
import { LeaveBetResultChoice, SlipResultState, TopLevelTabs } from '@/slip/enums'
import { Visitor } from '../../backend/testVisitor.ts'
import type { Phone, Told } from './phone'

/** What the customer has before them. */
export interface Form {
  /** Fills in what is asked for, and hits the button so often. */
  press: (taps: number) => Promise<unknown>
  read: () => Promise<Told>
  /** Until the result is there, nothing else of this kind can be begun. */
  isBlocked?: () => boolean
}

export const pinCode = '1234'

const laterSteps: Readonly<Record<string, Record<string, unknown>>> = {
  NEW_CARD: { cardnumber: '4300000000001111', cardholder: 'A B', expiration: '12/34', cvc: '123' },
  CVC: { cvc: '123' },
  SECOND: { code: '1234' },
}

/** A payment of one step or several: each is filled in as its form is shown. */
export async function openPayment(phone: Phone, path: string, values: { amount: number } & Record<string, unknown>) {
  const steps: typeof laterSteps = { ...laterSteps, INITIAL: { ...values, amount: String(values.amount) } }
  const isDeposit = path.startsWith('/deposits')
  const { state } = usePaymentsModule()
  const open = () =>
    phone.open(path, () => {
      useErrorDialogs()
      const { isDepositModalShown } = useSuccessDialogs(isDeposit)
      return { ...(isDeposit ? useDepositPage() : useWithdrawalPage()), isDepositModalShown }
    })
  // A late answer may have led to the PIN screens. Who opens the page from there has left them.
  if (state.submitData) await phone.press(() => usePinCodeModule().actions.abandon())
  let page = await open()

  /** They take the page's place, and lead back to it. Some customers give up there. */
  async function passPinScreens(): Promise<void> {
    phone.leave()
    const { actions } = usePinCodeModule()
    const isGivenUp = phone.random() < 0.2
    phone.note(isGivenUp ? 'leaves the PIN screens' : 'enters the PIN code')
    if (isGivenUp) return phone.press(() => actions.abandon())
    await phone.press(() => actions.verify(pinCode))
    page = await open()
  }

  async function press(taps: number): Promise<void> {
    const { formStep } = state
    const values = steps[formStep]
    if (!values) return phone.leave()
    await phone.press(() => page.handleSubmit(values), taps)
    while (state.submitData) await passPinScreens()
    if (state.formStep !== formStep && steps[state.formStep]) await press(taps)
  }

  async function read(): Promise<Told> {
    while (state.submitData) await passPinScreens()
    // It leaves with the form, and that with the session.
    if (page.isDepositModalShown.value && state.currentPaymentSystem) return 'done'
    return state.redirectUrl ? payAtProvider(phone, state.redirectUrl) : phone.readDialogs()
  }

  return { press, read } satisfies Form
}

/** The provider's page leads back to the application, which says how it went. */
async function payAtProvider(phone: Phone, address: string): Promise<Told> {
  phone.note("pays on the provider's page")
  const { origin, pathname } = new URL(address)
  const { text } = await new Visitor(origin).send('POST', `${pathname}/pay`)
  return text.includes('/depositok') ? 'done' : 'refused'
}

/** The slip is on every page, so nothing has to be opened. */
export const slipForm = ({ app, press, random, readDialogs }: Phone, stake: number): Form => ({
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
