/*
 * Opens the provider's login window once for a step and reports a failure in a dialog. The address
 * comes from the ESIA store, which also holds the flag that keeps a second window from opening.
 * Leaving the login, or answering the failure dialog, leads back to the choice of method.
 */
import { useI18n } from '@/core/app/i18n'
import { DialogAction } from '@/core/app/ui-state/dialogs'
import { noop } from '@/core/async'
import { logger } from '@/core/logging'
import { useIsStanding } from '@/core/utils/dom'
import { isSecureAddress } from '@/core/utils/text'
import { makeEsiaLogin } from '@/device/browser'
import { onBeforeUnmount } from 'vue'
import { useStepDialog } from '../page/useStepDialog'
import { IdentificationStepName } from '../steps/enums'
import { useIdentificationStepStore } from '../steps/identificationStep.store'
import { useIdentificationEsia } from './identificationEsia.store'

/** The window with the provider's login, which closes with the step. */
export function useEsiaWindow() {
  const { $t } = useI18n()
  const esia = useIdentificationEsia()
  const steps = useIdentificationStepStore()
  const { tell } = useStepDialog('EsiaLogin')

  const isStanding = useIsStanding()
  // Does nothing until a window exists, so the cleanup can call it at any time.
  let closeEsiaWindow = noop

  onBeforeUnmount(() => {
    closeEsiaWindow()
    esia.setIsExternalLoginInProcess(false)
  })

  const onCancelEsiaLogin = () => steps.goToStep({ stepName: IdentificationStepName.SELECT_METHOD })

  async function open(): Promise<boolean> {
    try {
      const url = await esia.prepareEsiaAouth2Link()
      // The step may have closed while the address was on its way. Its cleanup has run by then, so
      // a window opened now would not be closed by it.
      if (!isStanding() || !isSecureAddress(url)) return false
      closeEsiaWindow = makeEsiaLogin({ url, onExit: onCancelEsiaLogin }).onClose
      return true
    } catch (error) {
      logger.error(error)
      return false
    }
  }

  async function openEsiaWindow(): Promise<void> {
    // The flag stays up after a successful opening too; here only the unmount lowers it.
    if (esia.isExternalLoginInProcess) return
    esia.setIsExternalLoginInProcess(true)
    if (await open()) return
    const isStillShown = await tell({
      title: $t('JS_IDENT_CAPTION'),
      message: $t('JS_SIDENT_ESIA_ERROR_TEXT'),
      buttons: [{ label: $t('JSP_MOBILE_RETRY'), action: DialogAction.CONFIRM }],
    })
    if (isStillShown) onCancelEsiaLogin()
  }

  return { openEsiaWindow }
}
