import { CustomerConfigKey } from '@/api'
import { useAppRouter } from '@/core/app/stores/router'
import { useAuthResponseStore, useAuthStore } from '@/core/app/stores/session'
import { RouteName } from '@/core/routing'
import { useIsStanding } from '@/core/utils/dom'
import { useUserStore } from '@/customer/session'
import { computed, shallowReadonly, shallowRef, watch } from 'vue'
import { useInboxStore } from '../inbox/inbox.store'
import { toInbox } from '../inbox/locations'
import { useOperatorMessagesStore } from '../inbox/operatorMessages.store'
import { useCustomerNotificationsModule } from '../notifications/customerNotifications.module'

/** Decides about two pop-ups that close together: "you have new messages", and the welcome to the fortune wheel. */
export function useNewMessagesOffer() {
  const router = useAppRouter()
  const auth = useAuthStore()
  const authResponse = useAuthResponseStore()
  const counts = useCustomerNotificationsModule()
  const operators = useOperatorMessagesStore()
  const inbox = useInboxStore()
  const isStanding = useIsStanding()

  const showModal = shallowRef(false)
  const showFortuneWheelDialog = shallowRef(true)
  const isWelcomeShown = computed(() => authResponse.showFortuneWheelWindow && showFortuneWheelDialog.value)

  function offer(unread: number) {
    if (unread <= 0) showModal.value = false
    else if (unread > operators.getPostponedUnreadCounter()) showModal.value = true
  }

  // Only a change counts, so that not every start brings the pop-up.
  watch(() => counts.getters.unreadNoModalCounter, offer)
  // After a login the count has changed from 0, also when it was here before this code.
  watch(
    () => auth.isFreshLogin,
    (isFresh) => {
      if (!isFresh) return
      operators.resetModal()
      offer(counts.getters.unreadNoModalCounter)
    },
    { immediate: true },
  )

  /** The offer comes back only when there is more to read. */
  function onClose() {
    operators.hideModal()
    showModal.value = false
    showFortuneWheelDialog.value = false
  }

  async function onRollWheel() {
    onClose()
    void useUserStore().setAdditionalPropsUser({
      config: CustomerConfigKey.IS_FORTUNE_WHEEL_WINDOW_SHOWN,
      value: { value: true },
    })
    await router.push({ name: RouteName.FORTUNE_WHEEL })
  }

  async function readMessages() {
    onClose()
    const { path } = router.currentRoute.value
    await inbox.loadMessages(false)
    // A customer who has gone on meanwhile is not pulled away.
    if (!isStanding() || router.currentRoute.value.path !== path) return
    await router.push(toInbox(counts.getters.unreadNoModalCounter === 1 ? inbox.latestUnreadMessage : undefined))
  }

  return {
    showModal: shallowReadonly(showModal),
    isWelcomeShown,
    onClose,
    onConfirm: () => (isWelcomeShown.value ? onRollWheel() : readMessages()),
  }
}
