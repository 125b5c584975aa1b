/*
 * Sends identity papers from the packaged application, once as a chosen file and once from the
 * phone's camera. Each test first puts the customer into the needed state in the back end, then
 * starts the phone as that customer and works through the page.
 */
import { expect, it } from 'vitest'
import { putInto } from '../../backend/identification/application'
import { caseOf, demand } from '../../backend/verification/state'
import { useApp } from '../e2e/app'
import { chooseMethod, photo, press } from '../e2e/identify'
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
  // Asks the back end's own case, since the dialog alone would not prove that the file arrived.
  expect(caseOf(customer).documents.map(({ name }) => name)).toEqual([photo.name])
})

it('says that the camera is refused, and sends its photo once it is allowed', async () => {
  const customer = app.backend.world.customers.find('1000006')!
  putInto(customer, 'newcomer')
  const phone = await takePhone(app, { customer: customer.login })
  const path = '/customer-identification'
  let page = await phone.start({ path, moods: { 'camera.getPicture': { fails: 20 } } })
  // Reads `page` when it is called, so the same steps serve the restarted page as well.
  const takePhoto = async () => {
    await chooseMethod(page, 'Загрузить фото паспорта')
    await press(page, 'Сделать фото')
  }
  await takePhoto()
  await page.getByText('Нет доступа к камере').waitFor()

  // Moods belong to one start, so without them the camera answers this time.
  page = await phone.start({ path })
  await takePhoto()
  const picture = page.locator('.uploaded-photo__image')
  // The width is 0 until the browser has decoded an image, so 1 shows a real picture and not
  // merely its element.
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(1)
})
