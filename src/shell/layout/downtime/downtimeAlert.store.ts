import { setDowntimeShown } from '@/api'
import { getApiClient } from '@/api/client'
import { Timer } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { defineStore } from 'pinia'
import { computed, shallowRef, watch } from 'vue'
import { isDowntimeAlertDue } from './isDowntimeAlertDue'

/** The longest time that `setTimeout` can wait; a longer one is over at once. */
const longestWait = 2 ** 31 - 1

/** Whether a customer is to be told of planned maintenance. */
export const useDowntimeAlertStore = defineStore('downtime-alert', () => {
  const siteConfig = useSiteConfigStore()
  const downtimeStart = computed(() => siteConfig.downtimeBlock?.interval?.from ?? 0)
  const downtimeFinish = computed(() => siteConfig.downtimeBlock?.interval?.to ?? 0)

  const lastCheckTime = shallowRef(Date.now())
  /** The end of the downtime whose notice the customer has closed; the next downtime has a notice of its own. */
  const closedFinish = shallowRef<number>()
  const isAlertVisible = computed(
    () =>
      closedFinish.value !== downtimeFinish.value && isDowntimeAlertDue(siteConfig.downtimeBlock, lastCheckTime.value),
  )
  let timer = 0

  function clearTimer(): void {
    Timer.clearTimeout(timer)
  }

  /** Looks at the clock, and once more as soon as the downtime is over. */
  function checkTime(): void {
    clearTimer()
    lastCheckTime.value = Date.now()
    const timeLeft = downtimeFinish.value - lastCheckTime.value
    if (timeLeft >= 0) timer = Timer.setTimeout(checkTime, Math.min(timeLeft + 1, longestWait))
  }
  // Every refresh of the settings brings a new object, also when nothing in it has changed.
  watch(() => siteConfig.downtimeBlock, checkTime, { immediate: true, flush: 'sync' })
  useEventsBus().on(AppBusEvent.USER_LOGIN, checkTime)

  async function setIsShown(): Promise<void> {
    const timestamp = downtimeFinish.value
    closedFinish.value = timestamp
    await setDowntimeShown(getApiClient(), (data) => data.mutations.cookies.setDowntimeShown, {
      options: { timestamp },
    })
  }

  return { isAlertVisible, downtimeStart, downtimeFinish, setIsShown, checkTime, clearTimer }
})
