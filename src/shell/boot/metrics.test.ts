import { MetricsToolType } from '@/api'
import { GoogleTagManager, provideReports, reports, useYandexMetrika, vCollect } from '@/device/services/analytics'
import { receiveSiteConfig, type SiteConfigBlocks } from '@/core/app/testing/receiveSiteConfig'
import { standInPhone } from '@/device/testing/standInPhone'
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h, nextTick, withDirectives } from 'vue'
import { useMetricsStore } from './metrics.store'
import { startMetrics } from './startMetrics'

const counter = useYandexMetrika()

const toolOf = (type: MetricsToolType, counterId: string, values: Record<string, string> = {}) => ({
  type,
  setup: { counterId, config: Object.entries(values).map(([key, value]) => ({ key, value })) },
})
const blocks = (...metricsToolsData: ReturnType<typeof toolOf>[]): SiteConfigBlocks => ({
  metricsTools: { metricsToolsData },
})

it('reads the trackers’ settings', async () => {
  standInPhone()
  const values = { delay: '30', webvisor: 'true', clickmap: 'false', width: '12px', name: 'abc' }
  const metrics = useMetricsStore()
  expect(metrics).toMatchObject({ hasYandexMetrikaConfig: false, googleCounterId: undefined })
  await receiveSiteConfig(
    blocks(toolOf(MetricsToolType.YANDEX, '77', values), toolOf(MetricsToolType.GOOGLE_ANALYTICS, 'G-1')),
  )
  expect(metrics.yandexMetrikaConfig).toEqual({
    id: 77,
    delay: 30,
    webvisor: true,
    clickmap: false,
    width: 12,
    name: 'abc',
  })
  expect(metrics.googleCounterId).toBe('G-1')
})

it('registers the counter six seconds after its settings have come, unless they go before', async () => {
  vi.useFakeTimers()
  standInPhone()
  const register = vi.spyOn(counter, 'register').mockResolvedValue()
  const unregister = vi.spyOn(counter, 'unregister')
  const report = vi.spyOn(counter, 'triggerEvent')
  const setId = vi.spyOn(GoogleTagManager.getInstance(), 'setCounterId').mockReturnValue()
  startMetrics()

  await receiveSiteConfig(blocks(toolOf(MetricsToolType.YANDEX, '77')))
  await vi.advanceTimersByTimeAsync(5_999)
  await receiveSiteConfig(blocks())
  await vi.advanceTimersByTimeAsync(10_000)
  expect(register).not.toHaveBeenCalled()
  expect(unregister).toHaveBeenCalledTimes(2)

  await receiveSiteConfig(blocks(toolOf(MetricsToolType.YANDEX, '77'), toolOf(MetricsToolType.GOOGLE_ANALYTICS, 'G-1')))
  await vi.advanceTimersByTimeAsync(6_000)
  expect(register).toHaveBeenCalledWith({ id: 77 }, { collectQueues: true })
  const visit = { type: { cordova: 'phone' }, webVersion: expect.any(String) }
  expect(report).toHaveBeenCalledWith('zInit', visit)
  expect(setId).toHaveBeenCalledWith('G-1')
})

it('reports taps when the phone is idle, and bursts of them twice at most', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('requestIdleCallback', (callback: () => void) => setTimeout(callback))
  standInPhone()
  const report = vi.spyOn(counter, 'triggerEvent').mockReturnValue()
  provideReports(reports)
  const draw = (throttle: boolean) =>
    mount(() => withDirectives(h('button'), [[vCollect, { menu: 'home' }, '', { throttle }]]))
  const [plain, throttled, twin] = [draw(false), draw(true), draw(false)]
  const tap = (button: typeof plain, times: number) => {
    for (let tap = 0; tap < times; tap++) button.element.dispatchEvent(new Event('click'))
    const reported = report.mock.calls.length
    vi.runAllTimers()
    return [reported, report.mock.calls.length]
  }
  expect(tap(plain, 3)).toEqual([0, 3])
  expect(tap(throttled, 5)).toEqual([3, 5])
  expect(report).toHaveBeenCalledWith('zClickMap', { clickCounter: { menu: 'home' } })

  plain.unmount()
  await nextTick()
  expect(tap(plain, 1)).toEqual([5, 5])
  expect(tap(twin, 1)).toEqual([5, 6])
})
