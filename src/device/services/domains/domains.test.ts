import { onPage } from '@/core/app/testing/onPage'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { logger } from '@/core/logging'
import { receiveSiteConfig } from '@/core/app/testing/receiveSiteConfig'
import { standInPhone } from '@/device/testing/standInPhone'
import { reportDomains } from '.'

it('tells from time to time which domains can be reached, in a record of limited size', async () => {
  vi.useFakeTimers()
  const info = vi.spyOn(logger, 'info').mockImplementation(() => {})
  const get = async (url: string) => ({ status: 200, body: url.startsWith('https://alive.test/') ? '17' : 'Blocked' })
  standInPhone({ http: { get, setRequestTimeout() {} } })
  const domains = ['alive.test', 'https://dead.test', 'https://cut.test']
  onPage(reportDomains)
  const domainCheck = { domains, checkInterval: 5, msgMaxSizeBytes: 50 }
  await receiveSiteConfig({ domainCheck })
  await vi.advanceTimersByTimeAsync(59_999)
  // The same settings again must not put the report off.
  await receiveSiteConfig({ domainCheck: { ...domainCheck } })
  await nextTick()
  expect(info).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(info.mock.calls).toEqual([['[Domains] alive.test: ok, https://dead.test: faile']])

  await receiveSiteConfig({ domainCheck: { ...domainCheck, domains: [] } })
  await vi.advanceTimersByTimeAsync(120_000)
  expect(info).toHaveBeenCalledOnce()
})
