/*
 * Turns the progress of a live match into computed values for display: labels for a standing time,
 * and seconds and directions for a running clock. All of them read the same source inside a
 * computed, so a new progress from the server updates them together. The wording of a countdown is
 * offered next to a page setting, and the component decides which text to show.
 */
import { useI18n } from '@/core/app/i18n'
import {
  isStaticTimeDirection,
  progressTimeToPretty,
  progressTimeToTotalSeconds,
  scoreDetailsToString,
  scoreToPretty,
  ProgressTimeDirection,
  type MatchProgress,
} from '@/sportline/data'
import { computed, inject, toValue, type MaybeRefOrGetter } from 'vue'
import { SportEventsListInjectionKey, type GetListSettings } from '../listProviders'

/** The time and state of a live match as rows, the event page and the history word them. */
export function useLiveStatus(matchProgress: MaybeRefOrGetter<MatchProgress | null | undefined>) {
  const { $t } = useI18n()
  // Outside a page that provides list settings the fallback is an empty record, and the indicator
  // then counts as unavailable.
  const listSettings = inject<GetListSettings>(SportEventsListInjectionKey.GetSportEventsSettings, () => ({}))

  // Spares each reader the check for a missing progress by giving undefined. Pass a ref or a
  // getter as the source, because a plain value is not followed when it changes.
  function derive<Value>(read: (progress: MatchProgress) => Value) {
    return computed(() => {
      const progress = toValue(matchProgress)
      return progress ? read(progress) : undefined
    })
  }

  const mainTime = derive((progress) => progress.mainTime)
  const additionalTime = derive((progress) => progress.additionalTime)
  // `??` keeps a main time of 0 minutes, so the added time steps in only when there is no main
  // time.
  const currentTimeMinutes = computed(() => mainTime.value?.minutes ?? additionalTime.value?.minutes)
  const timeDirection = computed(() => toValue(matchProgress)?.timeDirection ?? ProgressTimeDirection.None)
  const isTimeReversed = computed(() =>
    [ProgressTimeDirection.Reversed, ProgressTimeDirection.ReversedNone].includes(timeDirection.value),
  )

  const staticDirectTimeProgressLabel = computed(() => {
    // Zero minutes are falsy and yield no part, so at 0 without added time the label is undefined.
    // With 45 and 2 the parts are 46 and +2.
    const main = mainTime.value?.minutes
    const added = additionalTime.value?.minutes
    // With 44 minutes played, the match is in its 45th.
    const parts = [main && `${main + 1}`, added && `+${added}`].filter(Boolean)
    return parts.length > 0 ? `${parts.join(' ')} ${$t('JSP_SPORT_EVENT_MINUTE')}` : undefined
  })

  const staticReversedTimeProgressLabel = computed(() => {
    const minutes = currentTimeMinutes.value
    // Tested against undefined and not for truth, because 0 minutes is a real value here and means
    // the last minute.
    if (minutes === undefined) return undefined
    return minutes < 1 ? $t('DUV2_REVERSED_TIME_LAST_MINUTE') : $t('DUV2_REVERSED_TIME_LEFT', { min: `${minutes}` })
  })

  return {
    isTimeReversedIndicatorAvailable: computed(() => listSettings().isTimeReversedIndicatorAvailable ?? false),
    gameScoreProgress: derive(({ currentSetScore }) => currentSetScore && scoreToPretty(currentSetScore)),
    scoreDetailsLine: derive(({ totalScoreDetails }) => scoreDetailsToString(totalScoreDetails)),
    innings: derive(({ innings }) => innings),
    stage: computed(() => toValue(matchProgress)?.stage ?? ''),

    mainTime,
    additionalTime,
    currentTimeMinutes,
    timeDirection,
    isTimeReversed,
    isStaticLiveProgress: computed(() => isStaticTimeDirection(timeDirection.value)),
    staticDirectTimeProgressLabel,
    staticReversedTimeProgressLabel,

    // Only one clock runs: the main time stands still during the added time.
    mainTimeDirectiveDirection: computed(() =>
      additionalTime.value ? ProgressTimeDirection.None : timeDirection.value,
    ),
    additionalTimeDirectiveDirection: computed(() =>
      additionalTime.value ? timeDirection.value : ProgressTimeDirection.None,
    ),
    mainTimeTotalSeconds: derive((progress) => progressTimeToTotalSeconds(progress.mainTime)),
    additionalTimeTotalSeconds: derive((progress) => progressTimeToTotalSeconds(progress.additionalTime)),
    mainTimeProgress: derive((progress) => progressTimeToPretty(progress.mainTime)),
    additionalTimeProgress: derive((progress) => progressTimeToPretty(progress.additionalTime)),
    mainTimeProgressShortFormat: derive((progress) => progressTimeToPretty(progress.mainTime, true)),
    /** For `v-timer:[timeDirection]`: the added time when there is one, else the main time. */
    runningClock: derive((progress) => {
      // With 45:00 played and 1:05 added, the clock starts from 65 seconds, not from 45 minutes.
      const time = progress.additionalTime ?? progress.mainTime
      // `readAt` lets the timer work out what has passed since the reading. Without any time the
      // value is undefined, and `v-timer` then starts nothing.
      return time && { seconds: progressTimeToTotalSeconds(time), readAt: progress.readAt }
    }),
  }
}
