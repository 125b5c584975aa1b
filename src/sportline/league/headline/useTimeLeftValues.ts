import { useI18n } from '@/core/app/i18n'
import { TimeLeft } from '@/core/utils/date'
import { computed, type Ref } from 'vue'

/** The days, hours and minutes until a moment, as in "2 d. 40 min."; empty in the last minute. */
export function useTimeLeftValues(now: Readonly<Ref<number>>, target: Readonly<Ref<number>>) {
  const { $t } = useI18n()
  const part = (count: number, unitKey: string) => (count > 0 ? `${Math.min(count, 99)} ${$t(unitKey)}.` : [])

  const label = computed(() => {
    const { days, hours, minutes } = new TimeLeft(target.value, now.value).getTimeLeft()
    return [
      part(days, 'DUV2_DAYS_EXTRA_SHORT'),
      part(hours, 'DUV2_HOURS_EXTRA_SHORT'),
      part(minutes, 'DUV2_MINUTES_EXTRA_SHORT'),
    ]
      .flat()
      .join(' ')
  })
  return { label }
}
