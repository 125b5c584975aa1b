/*
 * Checks that buttons which spend money ignore presses in the first moment after they appear and
 * accept one soon after. pressWhileResting presses from inside the page, frame by frame, and the
 * journal shows whether a request got through.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { useApp } from './app'

const app = useApp({ line: { frozen: true } })

/** From the first frame in which the button can be pressed, and again in each for as long as it says that it rests. */
const pressWhileResting = (page: Page, label: string) =>
  page.evaluate(async (label) => {
    const nextFrame = () => new Promise(requestAnimationFrame)
    // Looked up again at each frame, since the page may have replaced the element.
    const find = () =>
      [...document.querySelectorAll('button')].find(
        (button) => button.textContent.includes(label) && !button.disabled && button.checkVisibility(),
      )
    while (!find()) await nextFrame()
    // Presses once even if the button never says that it rests, so a button without a rest would
    // send its request and fail the test.
    do {
      find()?.click()
      await nextFrame()
    } while (find()?.ariaDisabled === 'true')
  }, label)

it.each([
  { path: '/live', opener: '.price-button[aria-disabled=false]', label: 'Сделать ставку', operation: 'makeBatchSlip' },
  {
    path: '/profile/loyalty-program',
    opener: '.bonus-loyalty-program-card:enabled',
    label: 'Купить за',
    operation: 'doRegisterCustomerOrder',
  },
  { path: '/withdrawals', opener: 'text=Карманыч', label: 'Вывести', operation: 'doSubmitWithdrawal' },
])(
  '"$label" takes no press right after it has come, and one a little later',
  async ({ path, opener, label, operation }) => {
    const customer = app.backend.world.customers.find('1000001')!
    // Enough points for the loyalty purchase, and no PIN to ask for before the withdrawal.
    Object.assign(customer, { points: 5000, pinCode: null })
    Object.assign(customer.data, { createPinCodeModalCounter: 3, hideOnBoardingOnZaruVeziPage: true })
    const page = await app.open({ path, customer: customer.login })
    await page.locator(opener).first().tap()
    await pressWhileResting(page, label)
    expect(app.backend.journal.count(operation)).toBe(0)

    await page.getByRole('button', { name: label }).tap()
    await expect.poll(() => app.backend.journal.count(operation)).toBe(1)
  },
)
