/*
 * Puts one customer into each identification situation of the table and checks that two ways lead
 * to the same step: the last button of the dialog over the card withdrawal, and the label on the
 * page with the identification status. For the title `blocked` the dialog only has to close, and
 * the label alone leads on. Each title is one test, whose situations run one after another on the
 * same page and customer, so every round ends at the home page.
 */
import type { Page } from 'playwright-core'
import { assert, expect, it } from 'vitest'
import { putInto, type situations } from '../../backend/identification/application'
import { contentOf, useApp } from './app'
import { refresh, stepOf } from './identify'

const app = useApp({ line: { frozen: true, live: 5 } })

/** The words of the profile's page "Identification", and the step to which it leads like the dialog. */
type Standing = [status: string, step: string]
/**
 * Partial, because a dialog lists only the situations that bring it up. The keys come from the
 * back end's own `situations`, so a misspelt or renamed one does not compile.
 */
type Standings = Partial<Record<keyof typeof situations, Standing>>

const blocked = 'Платёжный центр заблокировал номер'

/** By the dialog that keeps the customer from withdrawing and betting. */
const standings: Record<string, Standings> = {
  'Вы ещё не прошли идентификацию': {
    newcomer: ['Пройдите идентификацию', 'manual-input'],
    external: ['Пройдите идентификацию', 'external-registration-required'],
    refused: ['Идентификация не принята', 'status-rejected-by-support'],
    refusedByCentre: ['Идентификация не принята', 'status-rejected-by-tsupis'],
    phoneOpen: ['Идентификация не завершена', 'confirm-number'],
    outdated: ['Идентификация не завершена', 'status-update-data-in-external-register'],
  },
  'Идентификация ещё идёт': {
    submitted: ['Заявка отправлена', 'status-new'],
    bindingPending: ['Данные на проверке', 'status-request-is-processed'],
    heldBack: ['Данные на проверке', 'status-suspended'],
  },
  'Срок действия паспорта истёк': { passportExpired: ['Пройдите идентификацию', 'manual-input'] },
  'Вы не зарегистрированы в платёжном центре': { unknownWallet: ['Пройдите идентификацию', 'confirm-number'] },
  [blocked]: {
    blocked: ['Идентификация не принята', 'locked-by-tsupis'],
    locked: ['Идентификация не принята', 'locked-by-tsupis'],
  },
}

/**
 * Changes only the hash, so the running application moves on without a reload.
 */
const goTo = (page: Page, path: string) => page.evaluate((hash) => void (location.hash = hash), path)

it.each(Object.entries(standings))('tells the customer "%s", and leads on', async (title, states) => {
  const customer = app.backend.world.customers.find('1000001')
  assert(customer)
  const page = await app.open({ customer: customer.login, isPlain: true })
  await contentOf(page, 'home').waitFor()
  const dialog = page.getByRole('dialog').filter({ hasText: title })

  for (const [situation, [status, step]] of Object.entries(states)) {
    putInto(customer, situation as keyof typeof situations)
    await refresh(app, page)
    await goTo(page, '/withdrawals/card')
    await dialog.getByRole('button').last().tap()
    // Only support and the payment centre can help a blocked customer, and the dialog itself says so.
    if (title === blocked) await dialog.waitFor({ state: 'detached' })
    else await stepOf(page, step).waitFor()

    await goTo(page, '/customer-identification-status')
    const label = page.locator('.label-status:visible')
    // The label may still carry the words of the round before, hence the poll. The message names
    // the situation, since one test runs through several.
    await expect.poll(() => label.locator('.title').allInnerTexts(), { message: situation }).toEqual([status])
    await label.tap()
    await stepOf(page, step).waitFor()
    await goTo(page, '/')
  }
})
