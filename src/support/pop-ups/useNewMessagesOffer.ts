import { CustomerConfigKey } from '@/api'
import { useAppRouter, useRouterStore } from '@/core/app/stores/router'
import { useAuthResponseStore, useAuthStore } from '@/core/app/stores/session'
import { noop, promiseTimeout } from '@/core/async'
import { RouteName } from '@/core/routing'
import { useIsStanding } from '@/core/utils/dom'
import { useUserStore } from '@/customer/session'
import { computed, shallowReadonly, shallowRef, watch } from 'vue'
import { longestWaitForSources, useInboxStore } from '../inbox/inbox.store'
import { toInbox } from '../inbox/locations'
import { useOperatorMessagesStore } from '../inbox/operatorMessages.store'
import { useCustomerNotificationsModule } from '../notifications/customerNotifications.module'

/** Decides about two pop-ups that close together: "you have new messages", and the welcome to the fortune wheel. */
export function useNewMessagesOffer() {
  const router = useAppRouter()
  const routes = useRouterStore()
  const auth = useAuthStore()
  const authResponse = useAuthResponseStore()
  const counts = useCustomerNotificationsModule()
  const operators = useOperatorMessagesStore()
  const inbox = useInboxStore()
  const isStanding = useIsStanding()

  const showModal = shallowRef(false)
  const showFortuneWheelDialog = shallowRef(true)
  const isWelcomeShown = computed(() => authResponse.showFortuneWheelWindow && showFortuneWheelDialog.value)

  /** The offer comes back only when there is more to read. */
  function putOff() {
    operators.hideModal()
    showModal.value = false
  }

  // The inbox itself shows what is new.
  const isInboxOpen = () => routes.currentRouteName === RouteName.CUSTOMER_NOTIFICATIONS
  watch(isInboxOpen, (isOpen) => isOpen && putOff())

  function offer(unread: number) {
    if (isInboxOpen()) putOff()
    else if (unread <= 0) showModal.value = false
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

  function onClose() {
    putOff()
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
    // The inbox itself tells of a list that is late or has failed.
    await promiseTimeout({ promise: inbox.loadMessages(), timeout: longestWaitForSources }).catch(noop)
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
