/*
 * Turns the descriptions of obstacles into translated dialogs and follows the button the customer
 * chooses. A refusal comes from the error code in the payments module, a demand for verification
 * from the customer's own data. Both go through `translate`, which adds the `follow` step that
 * runs after the answer.
 */
import { computed, watch } from 'vue'
import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { DialogAction, PresetName, useAsk, useDialogs } from '@/core/app/ui-state/dialogs'
import { StringUtils } from '@/core/utils/text'
import { useCustomerDataStore } from '@/customer/session'
import { useCustomerVerification } from '@/identification'
import { ButtonKind } from '@/ui-kit/enums'
import { usePaymentsModule } from '../store/payments.module'
import { describeVerification, describeWithdrawalError, type Obstacle } from './withdrawalObstacles'

/**
 * A fixed id lets the watcher close the dialog without having opened it.
 */
const verificationDialogId = 'withdrawal-verification'

/** Tells the customer what stands between them and a withdrawal. */
export function useWithdrawalObstacles() {
  const { $t } = useI18n()
  const router = useAppRouter()
  const { state } = usePaymentsModule()
  const customer = useCustomerDataStore()
  const ask = useAsk()
  const { closeDialog } = useDialogs()
  // The watcher below compares this flag together with the title. When a status goes from
  // IN_PROCESS to FAILED, the title changes and the outdated dialog closes; when verification is
  // no longer required, the value becomes false, with the same effect.
  const { isAccountVerificationRequired } = useCustomerVerification()

  // On a phone this page stands beneath the identity service, whose result comes under an open dialog.
  watch(
    () => isAccountVerificationRequired.value && describeVerification(customer).title,
    () => closeDialog(verificationDialogId),
  )

  const translate = ({ title, message, button, icon, routeName }: Obstacle) => ({
    title: title ? $t(title) : '',
    message: message ? $t(message) : '',
    button: $t(button),
    icon,
    // An obstacle without a route makes this do nothing.
    follow: () => void (routeName && router.push({ name: routeName })),
  })

  /** The server's own refusal, while there is one. */
  const refusal = computed(() => {
    if (!state.errorCode) return undefined
    // The code decides the title, button, icon and route, but the message is the server's own and
    // replaces the translated one.
    return { ...translate(describeWithdrawalError(state.errorCode)), message: state.errorMessage ?? '' }
  })

  async function showRefusal() {
    if (!refusal.value) return
    // Taken before the wait, so the button leads where the shown dialog promised, even if the
    // state changes meanwhile.
    const { title, message, button, icon, follow } = refusal.value
    const answer = await ask({
      presetName: PresetName.CONFIRM,
      options: {
        title,
        confirmMessage: StringUtils.escapeSpecialCharacters(message),
        iconName: icon,
        isOverlayCloseAllowed: false,
        isCloseAllowed: true,
        buttons: [
          { label: button, action: DialogAction.ADDITIONAL_BUTTON },
          { label: $t('JSP_PCL_FBOT_CLOSE'), kind: ButtonKind.TRANSPARENT, action: DialogAction.MODAL_CLOSE },
        ],
      },
    })
    // Closing the dialog gives another answer and leaves the customer where they are.
    if (answer === DialogAction.ADDITIONAL_BUTTON) follow()
  }

  async function showVerification() {
    // The texts are fixed at this moment. They come from translation keys, so unlike the server's
    // message they are not escaped.
    const { title, message, button, icon, follow } = translate(describeVerification(customer))
    const answer = await ask({
      id: verificationDialogId,
      presetName: PresetName.ALERT_ERROR,
      options: {
        title,
        confirmMessage: message,
        iconName: icon,
        buttons: [{ label: button, action: DialogAction.ADDITIONAL_BUTTON }],
      },
    })
    if (answer === DialogAction.ADDITIONAL_BUTTON) follow()
  }

  return { refusal, showRefusal, showVerification }
}
