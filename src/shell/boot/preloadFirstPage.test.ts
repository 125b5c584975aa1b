import { deviceCustomerLoginStorage } from '@/customer/session'
import { createRouteTable } from '@/shell/router/createRouteTable'
import { preloadRouteFile } from '@/shell/router/viewRegistry'
import { beforeEach, expect, it, vi } from 'vitest'
import { preloadFirstPage } from './preloadFirstPage'

vi.mock(import('@/shell/router/viewRegistry'), async (original) => ({
  ...(await original()),
  preloadRouteFile: vi.fn(),
}))

beforeEach(() => vi.mocked(preloadRouteFile).mockClear())

it.each([
  { address: '#/live/soccer?from=push', login: '', page: 'LiveListRoutePage' },
  { address: '', login: '1000001', page: 'HomeRoutePage' },
  { address: '', login: '', page: undefined },
  { address: '#/no/such/page', login: '', page: undefined },
])('fetches $page for "$address" on the phone of "$login"', ({ address, login, page }) => {
  window.location.hash = address
  deviceCustomerLoginStorage.setLogin(login)
  preloadFirstPage(createRouteTable())
  const files = vi.mocked(preloadRouteFile).mock.calls.map(([file]) => file)
  expect(files.find((file) => file.endsWith('RoutePage'))).toBe(page)
})
