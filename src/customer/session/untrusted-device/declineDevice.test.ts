/*
 * Follows the link by which a customer disowns a device, on a test backend with single sign-on
 * switched on. A login first puts the username in the list of saved logins, and mounting the route
 * with the token of the mail must then take it out.
 */
import { useI18nStore } from '@/core/app/i18n'
import { useRootStore } from '@/core/app/stores/root'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { RouteName } from '@/core/routing'
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { routerKey } from 'vue-router'
import { singleSignOn } from '../../../../backend/entrance/singleSignOn'
import { useCasAuthStore } from '../login/casAuth.store'
import { useUserStore } from '../user/user.store'
import UntrustedDeviceRouteComponent from '../route/UntrustedDeviceRouteComponent.vue'

const current = useBackendInTests()

it('takes the password off the single sign-on server when the customer says that a device is not theirs', async () => {
  vi.spyOn(useI18nStore(), 'getTranslationFunction').mockReturnValue((key: string) => key)
  const { world } = current.server.backend
  singleSignOn(world).isOn = true
  useUserStore()
  await Promise.all([useSiteConfigStore().updateSiteConfigSettings(), useRootStore().fetchData()])
  await useCasAuthStore().loginCas({ username: '1000001', password: 'Pass-1234' })
  await useCasAuthStore().getSavedLogins()
  await current.server.settle()
  expect(useCasAuthStore().usernames).toEqual(['1000001'])

  const customer = world.customers.find('1000001')!
  // The last argument gives back the bare token in place of a text around it, so the result can
  // serve as the route's parameter.
  const hash = world.outbox.sendLink(customer, 'Login from a new device', (token) => token)
  const router = { getParam: () => hash, getName: () => RouteName.UNTRUSTED_DEVICE }
  mount(UntrustedDeviceRouteComponent, {
    shallow: true,
    global: { provide: { [routerKey]: router }, mocks: { $t: (key: string) => key } },
  })
  // Mounting gives no promise for the requests it starts, so the check is repeated until the list
  // is empty.
  await vi.waitFor(() => expect(useCasAuthStore().usernames).toEqual([]))
  // Asks for the list again, because the store alone could have been emptied while the server
  // still kept the login.
  await useCasAuthStore().getSavedLogins()
  expect(useCasAuthStore().usernames).toEqual([])
})
