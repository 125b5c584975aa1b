import { IdentificationLevel, IdentificationStage } from '@/api'
import { useI18n } from '@/core/app/i18n'
import { useAppRouter, useRouterStore } from '@/core/app/stores/router'
import { logger } from '@/core/logging'
import { RouteName } from '@/core/routing'
import { useWhileShown } from '@/core/utils/dom'
import { useAnalytics } from '@/device/services/analytics'
import { computed, onMounted, toValue, watch, type MaybeRefOrGetter, type WatchHandle } from 'vue'
import { IdentificationNotificationStatus, IdentificationNotificationType } from '../state/enums'
import { useIdentificationStateStore } from '../state/identificationState.store'
import { noticeRecipes, type IdentificationNotification } from './notices'
import { getStatusNotificationForIdentificationLevel } from './notificationStatus'

/** What the snack bar and the panels share: the notice for the customer's state, and what a tap on it does. */
export function useIdentificationStatus(notificationType: MaybeRefOrGetter<IdentificationNotificationType>) {
  const { $t } = useI18n()
  const router = useAppRouter()
  const routes = useRouterStore()
  const store = useIdentificationStateStore()

  onMounted(() => store.initState({ silent: true }))
  useNoticeAtEveryStep()

  const status = computed(() => getStatusNotificationForIdentificationLevel(store.identificationState))

  const identificationNotification = computed<IdentificationNotification | undefined>(() => {
    const recipe = noticeRecipes[status.value]
    if (!recipe) return undefined
    return {
      cssModifier: recipe.cssModifier,
      kind: recipe.kind,
      text: $t(recipe.textKey),
      actionButtonLabel: $t(recipe.labelKey),
      iconProperties: { name: recipe.icon },
      callBack: () => act(recipe.routeOfFullPanel),
    }
  })

  watch(
    status,
    () => {
      if (status.value !== IdentificationNotificationStatus.UNKNOWN || !store.identificationState) return
      const { identificationStatus, identificationLevel, identificationStage, tsupis2ErrorCode } =
        store.identificationState
      logger.error('Invalid identification state combination', {
        identificationStatus,
        identificationLevel,
        identificationStage,
        tsupis2ErrorCode,
      })
    },
    { immediate: true },
  )

  function act(routeOfFullPanel: RouteName | undefined): void {
    if (status.value === IdentificationNotificationStatus.IDENTIFICATION_IS_COMPLETE) {
      void router.push({ name: RouteName.DEPOSITS })
      useAnalytics().clickMap({ deposit: 'identCompletedNotificationDeposit' })
    } else if (routeOfFullPanel && toValue(notificationType) === IdentificationNotificationType.FULL) {
      void router.push({ name: routeOfFullPanel })
    } else if (routes.currentRouteName !== RouteName.HOME && routes.previousRouteName === RouteName.IDENTIFICATION) {
      router.back()
    } else {
      void router.push({ name: RouteName.IDENTIFICATION })
    }
  }

  return { identificationNotification }
}

/** A snack bar that the customer has closed comes back when the application moves on, and with every new panel. */
function useNoticeAtEveryStep(): void {
  const store = useIdentificationStateStore()

  /** Level, stage and status in one comparable string; nothing until the state is loaded. */
  function getProgress(): string | undefined {
    const state = store.identificationState
    if (!store.isStateReady || !state) return undefined
    return [
      state.identificationLevel ?? IdentificationLevel.NONE,
      state.identificationStage ?? IdentificationStage.PHONE_NOT_VERIFIED,
      state.identificationStatus,
    ].join(' ')
  }

  function onStateChanged(progress: string | undefined, before: string | undefined): void {
    if (progress) store.showIdentificationNotification({ forceShowOneTime: before !== undefined })
  }

  let stop: WatchHandle | undefined
  useWhileShown(
    () => (stop = watch(getProgress, onStateChanged, { immediate: true })),
    () => stop?.(),
  )
}
