import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { askAnywhere, DialogAction, PresetName } from '@/core/app/ui-state/dialogs'
import { RouteName } from '@/core/routing'
import { useAnalytics } from '@/device/services/analytics'
import { ButtonKind, ModalWidth } from '@/ui-kit/enums'

export function useRegistrationDialogs() {
  const { $t } = useI18n()
  const router = useAppRouter()

  /** Analytics hear of a failed registration otherwise, so these are not reported as dialogs. */
  const showFailure = (confirmMessage: string) =>
    askAnywhere({
      presetName: PresetName.ALERT_ERROR,
      options: {
        title: $t('DUV2_MODALTITLE_ATTENTION'),
        confirmMessage,
        width: ModalWidth.SMALL,
        analyticsModalType: undefined,
        buttons: [{ action: DialogAction.MODAL_CLOSE, kind: ButtonKind.PRIMARY, label: $t('JSP_PCL_FBOT_CLOSE') }],
      },
    })

  /** By way of the home page, so that leaving the login does not lead back into the form. */
  async function goToLogin() {
    useAnalytics().clickMap({ enter: 'alreadyRegisteredEnter' })
    await router.push({ name: RouteName.HOME })
    await router.push({ name: RouteName.LOGIN })
  }

  async function showAlreadyRegistered(confirmMessage: string) {
    const answer = await askAnywhere({
      presetName: PresetName.CONFIRM,
      options: {
        title: $t('DUV2_REGISTRATION_ALREADY_HAVE_SCORE_TITLE'),
        confirmMessage,
        width: ModalWidth.SMALL,
        buttons: [
          { action: DialogAction.CONFIRM, label: $t('JSPACC_LOGIN_ENTER') },
          { action: DialogAction.ADDITIONAL_BUTTON, kind: ButtonKind.TRANSPARENT, label: $t('DUV2_SUPPORT') },
        ],
      },
    })
    if (answer === DialogAction.CONFIRM) void goToLogin()
    if (answer === DialogAction.ADDITIONAL_BUTTON) void router.push({ name: RouteName.SUPPORT })
    return answer
  }

  return { showFailure, showAlreadyRegistered }
}
