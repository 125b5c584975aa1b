import { usePluralText } from '@/core/app/i18n'
import { Timer } from '@/core/async'
import { ServerTime } from '@/core/utils/date'
import { computed, shallowRef, watch } from 'vue'
import { getTimeLeft, type TimeLeft } from './timeLeft'

/** The time until a moment in words, by the server's clock; null from then on. Above a day the words stand still. */
export function useTimeLeft(getMoment: () => number) {
  const getPluralText = usePluralText()
  const left = shallowRef<TimeLeft | null>(null)

  watch(
    getMoment,
    (moment, _before, onCleanup) => {
      const refresh = () => (left.value = getTimeLeft(moment, ServerTime.now()))
      const first = refresh()
      if (!first || first.hours >= 24) return
      const timer = Timer.setInterval(refresh, 60_000)
      onCleanup(() => Timer.clearInterval(timer))
    },
    { immediate: true },
  )

  return computed(
    () =>
      left.value && {
        hours: left.value.hours > 0 ? getPluralText('DUV2_PLURAL_HOURS', left.value.hours) : '',
        minutes: getPluralText('DUV2_PLURAL_MINUTES', left.value.minutes),
      },
  )
}
