import { MetricsToolType, type MetricsToolSetup } from '@/api'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import type { CounterConfig } from '@/device/services/analytics'
import { defineStore } from 'pinia'
import { computed } from 'vue'

/** The server keeps every setting as a string; the counter wants numbers and booleans. */
function readSetting(value: string): string | number | boolean {
  const number = Number.parseInt(value, 10)
  if (!Number.isNaN(number)) return number
  return value === 'true' || (value === 'false' ? false : value)
}

const toCounterConfig = ({ counterId, config }: MetricsToolSetup): CounterConfig => ({
  ...Object.fromEntries(config.map(({ key, value }) => [key, readSetting(value)])),
  id: Number(counterId),
})

/** The settings of the trackers that the site uses. */
export const useMetricsStore = defineStore('metrics', () => {
  const siteConfig = useSiteConfigStore()
  const findSetup = (wanted: MetricsToolType) =>
    siteConfig.metricsToolsBlock?.metricsToolsData?.find(({ type }) => type === wanted)?.setup

  const yandexMetrikaConfig = computed(() => {
    const setup = findSetup(MetricsToolType.YANDEX)
    return setup && toCounterConfig(setup)
  })
  const hasYandexMetrikaConfig = computed(() => yandexMetrikaConfig.value !== undefined)
  const googleCounterId = computed(() => findSetup(MetricsToolType.GOOGLE_ANALYTICS)?.counterId)

  return { yandexMetrikaConfig, hasYandexMetrikaConfig, googleCounterId }
})
