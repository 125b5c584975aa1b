import { getApiClient } from '@/api/client'
import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { useIsLoggedIn } from '@/core/app/stores/session'
import { Timer } from '@/core/async'
import { AppBusEvent, useEventBusSubscription } from '@/core/bus'
import { RouteName } from '@/core/routing'
import { localStorageManager } from '@/core/storage'
import { useDeactivatedFlag } from '@/core/utils/dom'
import { SubscriptionHintStorageKey, useCustomerSportEventsModule } from '@/sportline/data'
import { subscribePushNotifications, usePushNotificationsStore } from '@/support'
import { computed, onMounted } from 'vue'

export interface EventSubscriptionProps {
  sportEventId: string
  /** The bell stands on a bet's details; each place shows its hints once. */
  isHistoryDetail?: boolean
}

const hintShownFor = 5000

/** Push notices about the changes of one event, and the hint that offers them once. */
export function useEventSubscription(props: Readonly<EventSubscriptionProps>) {
  const { $t } = useI18n()
  const router = useAppRouter()
  const { isLoggedIn } = useIsLoggedIn()
  const push = usePushNotificationsStore()
  const { state, mutations, actions } = useCustomerSportEventsModule()
  const isHidden = useDeactivatedFlag()

  const isSubscriptionEvent = computed(() => state.subscriptionList.includes(props.sportEventId))

  async function changeSubscriptionState(): Promise<void> {
    if (!isLoggedIn.value) {
      await router.push({ name: RouteName.LOGIN })
      return
    }
    // As it stands at the tap: the page may show another event by the time the phone has answered.
    const change = {
      id: props.sportEventId,
      state: !isSubscriptionEvent.value,
      isHistoryDetail: props.isHistoryDetail ?? false,
    }
    const isSameSession = getApiClient().rememberSession()
    await subscribePushNotifications({
      // The texts of these two keys are the other way round than their names.
      restrictedModalOptions: {
        title: $t('DUV2_CORDOVA_SETTINGS_NOTIFICATIONS_MESSAGE'),
        message: $t('DUV2_CORDOVA_SETTINGS_NOTIFICATIONS_TITLE'),
      },
    })
    if (push.isAllowed && isSameSession()) await actions.toggleSubscriptionSportEvent(change)
  }

  function showHintSubscriptionRequest(isHistoryDetail: boolean): void {
    const { HINT_REQUEST, HINT_REQUEST_HISTORY_DETAIL } = SubscriptionHintStorageKey
    const key = isHistoryDetail ? HINT_REQUEST_HISTORY_DETAIL : HINT_REQUEST
    if (localStorageManager.getItem(key) || isSubscriptionEvent.value) return
    mutations.setIsShowHintSubscriptionRequest(true)
    Timer.setTimeout(() => mutations.setIsShowHintSubscriptionRequest(false), hintShownFor)
    localStorageManager.setItem(key, 'true')
  }

  useEventBusSubscription(AppBusEvent.SHOW_SPORT_EVENT_SUBSCRIPTION, ({ isHistoryDetail }) =>
    showHintSubscriptionRequest(isHistoryDetail),
  )
  onMounted(() => props.isHistoryDetail && showHintSubscriptionRequest(true))

  const isRequestHint = computed(() => state.isShowHintSubscriptionRequest && !isSubscriptionEvent.value)
  return {
    isSupported: computed(() => push.isSupported),
    isSubscriptionEvent,
    isRequestHint,
    isShowHint: computed(() => !isHidden.value && (state.isShowHintSubscriptionSuccess || isRequestHint.value)),
    // A failure is left to the global error handler; the bell keeps its look.
    toggle: () => void changeSubscriptionState(),
  }
}
