/*
 * Follows the consents from the rows on the page to the record on the server. Most of the cases
 * make the store and the server differ on purpose, by editing the server's customer directly, and
 * then check that a save or a load does not replace a newer choice with an older one.
 */
import { noop } from '@/core/async'
import { useCustomerDataStore, useUserStore } from '@/customer/session'
import { usePushNotificationSettingsStore } from '@/support'
import { assert, expect, it } from 'vitest'
import { useProfileInTests } from '../testing/profileForTests'
import { getConsentRows, NotificationConsentKey } from './consents'
import { useConsents } from './useConsents'

const { server, settle, openPage } = useProfileInTests()

// Support decides whether the push row exists, permission only whether it is on. Channels missing
// from the consents, such as e-mail, get no row.
it.each([
  { isPushesEnabled: false, isAllowed: true, rows: ['sms true'] },
  { isPushesEnabled: true, isAllowed: false, rows: ['pushNotification false', 'sms true'] },
  { isPushesEnabled: true, isAllowed: true, rows: ['pushNotification true', 'sms true'] },
])('pushes supported $isPushesEnabled, allowed $isAllowed: $rows', ({ rows, ...phone }) => {
  const shown = getConsentRows({ pushNotification: true, sms: true }, phone)
  expect(shown.map(({ id, isEnabled }) => `${id} ${isEnabled}`)).toEqual(rows)
})

/**
 * Taps right after opening, without settling first, so the tap meets the load that the opening has
 * started.
 */
async function tapSms() {
  const { page } = openPage(() => useConsents({ askToConfirmEmail: noop, reloadPushSettings: async () => {} }))
  const sms = page.rows.value.find(({ id }) => id === NotificationConsentKey.SMS)
  assert(sms)
  await page.toggle(sms)
  await settle()
}

it("saves a tap that comes before this opening's consents with those, not with the old ones", async () => {
  const customer = await server.logIn('1000001')
  Object.assign(customer.consents, { sms: false, telephone: false })
  await useUserStore().getNotificationConsents()
  // The store still holds `false` from the load above. Had the tap been saved with that, the
  // server would end with `telephone: false`.
  customer.consents['telephone'] = true
  await tapSms()
  expect(customer.consents).toMatchObject({ sms: true, telephone: true })
})

it('takes no e-mails from a customer whose address only waits for its confirmation', async () => {
  const customer = await server.logIn('1000001')
  useCustomerDataStore().updateLocalCustomerData({ isEmailConfirmed: false })
  Object.assign(customer.consents, { email: true, sms: false })
  await useUserStore().getNotificationConsents()
  // The store shows e-mail as off while the server still has it on. Saving the SMS consent must
  // not carry this `false` to the server, which the last check proves.
  expect(useUserStore().consents.email).toBe(false)
  await tapSms()
  expect(customer.consents).toMatchObject({ email: true, sms: true })
})

it('does not show the old choices on a page that is opened again while they are being saved', async () => {
  const customer = await server.logIn('1000001')
  const user = useUserStore()
  const pushes = usePushNotificationSettingsStore()
  const none = { pushNotification: false, email: false, sms: false, telephone: false, siteNotification: false }
  Object.assign(customer.consents, none)
  customer.pushSettings['isWinOnlyBetOutcomePushEnabled'] = false

  // Started but not awaited; the next line lets them get under way before the second changes and
  // the loads are called.
  const first = [user.updateNotificationConsents({ ...none, sms: true }), pushes.toggleBetOutcomePush()]
  await Promise.resolve()
  // The second changes wait for the first, so a load could pass them.
  await Promise.all([
    ...first,
    user.updateNotificationConsents({ ...none, sms: true, telephone: true }),
    pushes.saveIsWinOnlyBetOutcomePushEnabled(true),
    user.getNotificationConsents(),
    pushes.fetchSettings(),
  ])
  // A load that overtook the second save would bring back `telephone: false`, the state after the
  // first.
  expect(user.consents).toMatchObject({ sms: true, telephone: true })
  expect(customer.consents).toMatchObject({ sms: true, telephone: true })
  expect(pushes.isWinOnlyBetOutcomePushEnabled).toBe(true)
})
