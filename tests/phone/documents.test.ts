import { expect, it } from 'vitest'
import { caseOf, demand } from '../../backend/verification/state'
import { useApp } from '../e2e/app'
import { photo } from '../e2e/identify'
import { takePhone } from './phone'

const app = useApp({ isPackaged: true, line: { frozen: true, live: 5 } })

it('sends the documents that a verification demands', async () => {
  const customer = app.backend.world.customers.find('1000001')!
  demand(app.backend.world, customer, 'documents')
  const phone = await takePhone(app, { customer: customer.login })
  const page = await phone.start({ path: '/profile/settings/verify' })
  const form = page.locator('.verify-page')
  await form.locator('select').selectOption('9')
  await form.locator('input[type=file]').last().setInputFiles(photo)
  await form.getByText('passport', { exact: true }).waitFor()
  await form.locator('> .button').tap()
  await page.getByRole('dialog').getByText('Документы отправлены').waitFor()
  expect(caseOf(customer).documents.map(({ name }) => name)).toEqual([photo.name])
})
