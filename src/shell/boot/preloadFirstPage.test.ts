import { deviceCustomerLoginStorage } from '@/customer/session'
import { createRouteTable } from '@/shell/router/createRouteTable'
import { expect, it } from 'vitest'
import { preloadFirstPage } from './preloadFirstPage'

it.each([
  { address: '#/live/soccer?from=push', login: '', page: 'LiveListRoutePage' },
  { address: '', login: '1000001', page: 'HomeRoutePage' },
  { address: '', login: '', page: undefined },
  { address: '#/no/such/page', login: '', page: undefined },
])('fetches $page for "$address" on the phone of "$login"', ({ address, login, page }) => {
  window.location.hash = address
  deviceCustomerLoginStorage.setLogin(login)
  const files: string[] = []
  preloadFirstPage(createRouteTable(), (file) => void files.push(file))
  expect(files.find((file) => file.endsWith('RoutePage'))).toBe(page)
})
