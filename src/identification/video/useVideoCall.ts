/*
 * Takes the customer out of an open video call. It refreshes the user data first, then goes back
 * at once if no meeting is running, or asks for confirmation, stops the call and offers to join
 * again. The started flag of the verification store is what it switches, and each dialog can end
 * the sequence early.
 */
import { VideoVerificationStatus } from '@/api'
import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { logger } from '@/core/logging'
import { useCustomerDataStore, useUserStore } from '@/customer/session'
import { useStepDialog } from '../page/useStepDialog'
import { askForCamera } from './askForCamera'
import { useVerificationStore } from './verification.store'

const overTheCall = { fullHeight: true, isFullHeightCentered: true }

/** The way out of an open call, and back into it. */
export function useVideoCall() {
  const { $t } = useI18n()
  const router = useAppRouter()
  const customer = useCustomerDataStore()
  const user = useUserStore()
  const store = useVerificationStore()
  const { confirm } = useStepDialog('video-call')
  // Held for each use of the composable: while one closing is under way, further requests to close
  // are dropped, so dialogs do not pile up.
  let isClosing = false

  const askToEnd = () =>
    confirm({
      ...overTheCall,
      customBackground: 'var(--OpacityLayer0)',
      isCloseAllowed: false,
      title: $t('DUV2_VV_MODAL_CANCEL_CALL_TITLE'),
      message: $t('DUV2_VV_MODAL_CANCEL_CALL_TEXT'),
      buttons: [{ label: $t('DUV2_VV_MODAL_CANCEL_CALL_BUTTON'), kind: 'red' }, { label: $t('DUV2_MODAL_CANCEL') }],
    })

  const askToRejoin = () =>
    confirm({
      ...overTheCall,
      title: $t('DUV2_VV_MODAL_RELOAD_CALL_TITLE'),
      message: $t('DUV2_VV_MODAL_RELOAD_CALL_TEXT'),
      buttons: [{ label: $t('DUV2_VV_MODAL_RELOAD_CALL_BUTTON') }, { label: $t('DUV2_CLOSE') }],
    })

  async function closeCall(): Promise<void> {
    // Without a connection the known status decides: nobody may be kept in front of a running camera.
    await user.loadUserData(true).catch((error: unknown) => logger.warn('The status of the call is not known', error))
    // The call can end during the request, for example when the session ends and the store resets
    // itself. Nothing is left to close then.
    if (!store.isVideoVerificationStarted) return
    const isMeetingOn =
      customer.videoVerificationStatus === VideoVerificationStatus.SCHEDULED && store.isMeetingTimeStillAvailable
    if (!isMeetingOn) return router.forceBack()

    if (!(await askToEnd())) return
    store.stopVideoVerification()
    if (!(await askToRejoin())) return
    // Not awaited, so the call opens again without waiting for the camera's answer.
    void askForCamera()
    store.startVideoVerification()
  }

  async function onCloseVideoVerificationOnCall(): Promise<void> {
    if (isClosing) return
    isClosing = true
    // Released on failure too, or the close button would stay dead after one error.
    await closeCall().finally(() => (isClosing = false))
  }

  return { onCloseVideoVerificationOnCall }
}
