import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { logger } from '@/core/logging'
import { RouteName } from '@/core/routing'
import { useRootStore } from '@/core/app/stores/root'
import { receiveSiteConfig } from '@/core/app/testing/receiveSiteConfig'
import { memoryKeyStore, standInPhone } from '@/device/testing/standInPhone'
import DevtoolsRoutePage from './route/DevtoolsRoutePage.vue'

async function openPage({ env, isDevIP }: { env: string; isDevIP: boolean }) {
  standInPhone({ keyStore: memoryKeyStore() }, { env })
  await receiveSiteConfig({})
  useRootStore().setDevIP(isDevIP)
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [
      { path: '/dev-tools', component: DevtoolsRoutePage },
      { path: '/404', name: RouteName.ERROR_NOT_FOUND_404, component: { template: '<i />' } },
    ],
  })
  await router.push('/dev-tools')
  const page = mount(DevtoolsRoutePage, { global: { plugins: [router] } })
  await flushPromises()
  return { page, router }
}

it.each([
  { env: 'prod', isDevIP: false, path: '/404' },
  { env: 'prod', isDevIP: true, path: '/dev-tools' },
  { env: 'rc', isDevIP: false, path: '/dev-tools' },
])('in "$env", at a developer’s address: $isDevIP, the page is $path', async ({ env, isDevIP, path }) => {
  const { page, router } = await openPage({ env, isDevIP })
  expect(router.currentRoute.value.path).toBe(path)
  expect(page.text().includes('com.rorado.dovaze5')).toBe(path === '/dev-tools')
})

it('points the application at other servers and logs on demand', async () => {
  const { page } = await openPage({ env: 'prod', isDevIP: true })
  const button = (label: string) => page.findAll('button').find((one) => one.text() === label)!
  await button('Native actions').trigger('click')
  const update = vi.spyOn(useRootStore(), 'updateApiSettings').mockImplementation(() => {})
  const addresses = { api1Url: 'https://1.test', api2Url: '/api-2', api3Url: 'https://3.test' }
  const fill = (name: string, value: string) => page.find(`[name=${name}]`).setValue(value)
  for (const [name, value] of Object.entries(addresses)) await fill(name, value)
  await fill('api3Url', 'http://3.test')
  await page.find('form').trigger('submit')
  expect(update).not.toHaveBeenCalled()
  expect(page.findAll('[aria-invalid=true]').map((field) => field.attributes('name'))).toEqual(['api3Url'])

  await fill('api3Url', addresses.api3Url)
  await page.find('form').trigger('submit')
  expect(update).toHaveBeenCalledWith(addresses)

  const setAction = vi.spyOn(logger, 'setRemoteSaveAction').mockImplementation(() => {})
  const error = vi.spyOn(logger, 'error').mockImplementation(() => {})
  await button('Log an error').trigger('click')
  expect(setAction).toHaveBeenCalledWith(useRootStore().log)
  expect(error).toHaveBeenCalledWith('Devtools error', expect.objectContaining({ name: 'ApiConnectionError' }))
})
