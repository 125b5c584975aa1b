/*
 * Joins the device's push permission, the customer's consent and the saved settings into one
 * switch for bet pushes. Before mounting it loads all three sources anew, and then may offer the
 * onboarding in a snackbar. Both the switch and the snackbar lead to the same onboarding page.
 */
import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { useSnackbarsStore } from '@/core/app/ui-state/snackbars'
import { logger } from '@/core/logging'
import { RouteName } from '@/core/routing'
import { useUserStore, useVisit } from '@/customer/session'
import { syncPushNotificationsConfig, usePushNotificationSettingsStore, usePushNotificationsStore } from '@/support'
import { IconName } from '@/ui-kit/enums'
import { computed, onBeforeMount } from 'vue'

/** The switch for pushes about the outcome of bets, and the offer of them to somebody whom a push has brought here. */
export function useBetPushes() {
  const { $t } = useI18n()
  const router = useAppRouter()
  const user = useUserStore()
  const push = usePushNotificationsStore()
  const settings = usePushNotificationSettingsStore()
  const rememberVisit = useVisit()

  const isSupported = computed(() => push.isSupported && push.isPushOnBetsEnabled)
  const arePushesOn = computed(() => push.isAllowed && Boolean(user.consents.pushNotification))
  const isEnabled = computed(() => arePushesOn.value && settings.isBetOutcomePushEnabled)

  async function openOnboarding(): Promise<void> {
    await router.push({ name: RouteName.PUSH_NOTIFICATIONS_BETS_ONBOARDING })
  }

  async function toggle(event: Event): Promise<void> {
    // Keeps the browser from changing the control by itself: what it shows comes from `isEnabled`,
    // which changes when the stores do.
    event.preventDefault()
    event.stopPropagation()
    // Somebody who has saved the settings before, even as off, can switch directly. Without that,
    // or without permission and consent, the tap opens the onboarding.
    const isIntroduced = settings.isBetOutcomePushEnabled || settings.wasSaved()
    await (arePushesOn.value && isIntroduced ? settings.toggleBetOutcomePush() : openOnboarding())
  }

  onBeforeMount(async () => {
    // Taken before the first await, so that it stands for the visit that started the loading.
    const isSameVisit = rememberVisit()
    try {
      await Promise.all([
        syncPushNotificationsConfig(),
        settings.fetchSettings(true),
        user.getNotificationConsents(true),
      ])
    } catch (error) {
      logger.info('[History] The push settings have not come', error)
      return
    }
    // Checked after the loading, as the page may have been left meanwhile and the pushes may turn
    // out to be on already.
    if (!isSameVisit() || !isSupported.value || isEnabled.value || !router.isOpenedByPush()) return
    void useSnackbarsStore().show({
      id: 'betPush',
      title: $t('DUV2_PUSH_BETS_SNACKBAR_TTL'),
      text: $t('DUV2_PUSH_BETS_SNACKBAR_MSG'),
      iconName: IconName.BELL_ON,
      isTabBarHidden: true,
      accept: { label: $t('DUV2_PUSH_BETS_SNACKBAR_BTN'), action: openOnboarding },
      cancel: { label: '&nbsp;' },
    })
    // Runs at once, without waiting for an answer to the snackbar.
    router.removePushQuery()
  })

  return { isSupported, isEnabled, toggle }
}
