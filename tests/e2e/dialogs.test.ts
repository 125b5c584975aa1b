/*
 * Drives modal dialogs in the running application: the notice of a lost connection, questions,
 * captchas, and one whose closing navigates. The dialogs are opened through the global properties
 * of the mounted Vue application, as its own code would do it, and the answer travels back as the
 * result of a page script. Failures come from mishaps that are planted in the backend before a
 * navigation sets off the request. Navigation changes only the hash, so open dialogs and the state
 * of the application survive it.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import type { App } from 'vue'
import type { DialogOptions } from '../../src/core/app/ui-state/dialogs'
import { PresetName } from '../../src/core/app/ui-state/dialogs/enums'
import { contentOf, useApp } from './app'

const app = useApp()

type Application = Element & { __vue_app__: App }

/** Opens a dialog as any page of the application may. Ends with the answer. */
const ask = (page: Page, presetName: PresetName, options: DialogOptions): Promise<unknown> =>
  page.evaluate(
    ([presetName, options]) => {
      // Vue leaves the application on its mount element, which is the way in from outside. The
      // callback runs in the browser and sees nothing of this module, so the preset and the
      // options must come in as arguments.
      const { $showModal } = (document.querySelector('#app') as Application).__vue_app__.config.globalProperties
      const { subscribe } = $showModal({ presetName, options })
      return new Promise((resolve) => {
        // A promise settles once, so the first of the two callbacks decides. If a close follows a
        // confirmation, the answer stays 'yes'.
        subscribe({ confirm: () => resolve('yes'), modalClose: ({ value }) => resolve(value) })
      })
    },
    [presetName, options] as const,
  )

/** Runs in a frame, or in the page itself. */
function tellApplication([eventName, payload]: readonly [string, object]): void {
  const message = { isSendWithPostMessageBus: true, initiator: 'captcha', clientId: 'test', eventName, payload }
  // At the top level window.parent is the window itself. The same call then delivers the message
  // with the page as its source, where a call inside the captcha's frame has the frame as its
  // source.
  window.parent.postMessage(message, '*')
}

const goTo = (page: Page, path: string) => page.evaluate((path) => (location.hash = path), `#${path}`)

it('asks once when the connection is lost, as often as it takes, and goes on when it is back', async () => {
  // Also the socket, when it has not been open yet.
  app.expectComplaint(/Failed to load resource|WebSocket connection/)
  const page = await app.open({ path: '/live', customer: '1000001' })
  await page.getByRole('banner').waitFor()

  // Without an operation the mishap is not tied to one request, and it lasts until the mishaps are
  // cleared. That is why the first retry below has to fail too.
  app.backend.mishaps.add({ kind: 'offline' })
  await goTo(page, '/promo')
  const notice = page.getByRole('alert')
  const retry = notice.getByRole('button', { name: 'Повторить' })
  await retry.click()
  // Still offline: the notice has left and come again.
  await retry.waitFor()
  expect(await notice.count()).toBe(1)

  app.backend.mishaps.clear()
  await retry.click()
  await page.locator('.promotions__list').first().waitFor()
  expect(await notice.count()).toBe(0)
})

it('shows a failure over an open question, and gives the screen back', async () => {
  const page = await app.open({ path: '/live' })
  await page.getByRole('banner').waitFor()
  // Not awaited here: the promise settles only when the question is answered, which happens at the
  // end of the test. Awaiting it now would hang.
  const answer = ask(page, PresetName.CONFIRM, { title: 'Очистить кеш?' })
  const question = page.getByRole('dialog', { name: 'Очистить кеш?' })
  await question.waitFor()

  const errors = [{ extensions: { errorCode: 'CLOSED', message: 'Мы закрыты' } }]
  app.backend.mishaps.add({ kind: 'answer', operation: 'getPromotions', answer: { errors } })
  await goTo(page, '/promo')
  const failure = page.getByRole('dialog').filter({ hasText: 'Мы закрыты' })
  await failure.getByRole('button', { name: 'Закрыть' }).last().click()
  // The question was opened before the failure and has to be usable again once the failure is
  // closed. Its own answer must still reach the caller that has been waiting all along.
  await question.getByRole('button', { name: 'Подтвердить' }).click()
  expect(await answer).toBe('yes')
  expect(await page.getByRole('dialog').count()).toBe(0)
})

it('takes the answers of two captchas in one run, from their own frames only', async () => {
  const page = await app.open({ path: '/live' })
  await page.getByRole('banner').waitFor()
  const first = ask(page, PresetName.CAPTCHA, { title: 'Проверка', captchaType: 'RECAPTCHA' })
  const button = page.frameLocator('iframe[name=captcha]').getByRole('button', { name: 'Я не робот' })
  await button.waitFor()

  // The lookup by name does not wait and gives null for a frame that is not there. The wait for
  // the button inside it must therefore come first.
  const frame = page.frame('captcha')!
  const fullHeight = page.locator('.modal--full-height')
  await frame.evaluate(tellApplication, ['captcha-wrapper-state', { state: 'Expand' }] as const)
  await fullHeight.waitFor()
  await frame.evaluate(tellApplication, ['captcha-wrapper-state', { state: 'Collapse' }] as const)
  await fullHeight.waitFor({ state: 'detached' })

  // The first answer counts, if it comes from the frame.
  await page.evaluate(tellApplication, ['captcha-verify', { captchaResponse: 'forged' }] as const)
  await button.click()
  // The word 'forged' has 6 characters and the pattern asks for at least 20 without a space. Had
  // the page's own message been accepted, the promise would have settled with it before the click,
  // and this would fail.
  expect(await first).toEqual({ captchaResponse: expect.stringMatching(/^\S{20,}$/) })

  // The invisible kind solves itself.
  const second = await ask(page, PresetName.CAPTCHA, { title: 'Проверка', captchaType: 'INVISIBLE_RECAPTCHA' })
  expect(second).toEqual({ captchaResponse: expect.stringMatching(/^\S{20,}$/) })
  // A token left over from the first captcha would match the pattern as well, so the two are also
  // compared with each other.
  expect(second).not.toEqual(await first)
  expect(await page.getByRole('dialog').count()).toBe(0)
})

it('goes one page back, not two, when the browser’s Back closes a dialog whose answer leads back', async () => {
  const page = await app.open({ path: '/faq' })
  await contentOf(page, 'faq').waitFor()
  await goTo(page, '/about')
  await page.getByText('Откуда сурок').waitFor()
  await page.evaluate((presetName) => {
    const { $showModal, $router } = (document.querySelector('#app') as Application).__vue_app__.config.globalProperties
    // Closing the dialog asks for a step back, and the browser's Back is what closes it. If both
    // steps counted, the history would go from the second page past the first one, and the FAQ
    // would not be on the screen.
    $showModal({ presetName, options: {} }).subscribe({ modalClose: () => $router.back() })
  }, PresetName.ALERT_SUCCESS)
  await page.getByRole('dialog').waitFor()

  await page.evaluate(() => history.back())
  await expect.poll(() => contentOf(page, 'faq').isVisible()).toBe(true)
})
