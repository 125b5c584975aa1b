import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { useIsLoggedIn } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { DialogAction } from '@/core/app/ui-state/dialogs'
import { isString } from '@/core/guards'
import { RouteName } from '@/core/routing'
import { useIsStanding } from '@/core/utils/dom'
import { CaptchaRequesterStrategy, RegistrationErrorCode, useNavigationFailure } from '@/customer/session'
import { useAnalytics } from '@/device/services/analytics'
import { computed, onBeforeUnmount, onMounted, provide } from 'vue'
import { withCaptcha } from '../forms/captchaFields'
import { RegistrationResultState } from '../forms/vocabulary'
import { useRegistrationProcess } from '../process/registrationProcess.store'
import { useRegistrationModule } from '../registration.module'
import { useCaptchaRequest } from '../useCaptchaRequest'
import { RegistrationOperation, type Submit } from './operations'
import { useRegistrationDialogs } from './useRegistrationDialogs'

const duplicates: readonly string[] = [
  RegistrationErrorCode.DUPLICATE_PHONE_NUMBER,
  RegistrationErrorCode.DUPLICATE_EMAIL,
]

/** Begins and ends a visit of the page, sends what its stages submit, and turns failures into dialogs. */
export function useRegistrationPage() {
  const { $t } = useI18n()
  const router = useAppRouter()
  const freeBetId = router.getQuery('freeBetId')
  const process = useRegistrationProcess()
  const { showFailure, showAlreadyRegistered } = useRegistrationDialogs()
  const { isLoggedIn } = useIsLoggedIn()
  const { isPending: isSending, send } = useCaptchaRequest(CaptchaRequesterStrategy.REGISTRATION)
  const hasLeavingFailed = useNavigationFailure()
  /** Also for a newcomer who is in already, while the next page is loaded. */
  const isPending = computed(() => isSending.value || (isLoggedIn.value && !hasLeavingFailed.value))
  const isStanding = useIsStanding()

  async function showError(message: string) {
    const isDuplicate = duplicates.includes(process.registrationErrorCode)
    const answer = await (isDuplicate ? showAlreadyRegistered(message) : showFailure(message))
    if (!isStanding()) return
    if (answer === DialogAction.MODAL_CLOSE) {
      const typed = process.formFilledFields
      process.resetRegistrationState()
      process.saveFormFilledFields(typed)
    }
    // Forms that fail again are told of on the page: a dialog after each dialog would leave no way out.
    await process.register()
  }

  function provideSubmit(key: RegistrationOperation, submit: Submit, { isFirstSend = false } = {}) {
    provide<Submit>(key, async (formData) => {
      if (isPending.value) return
      if (isLoggedIn.value) return void router.replace({ name: RouteName.HOME })
      const isSent = await send((...captcha) => submit(withCaptcha(formData, ...captcha)), { isFirstSend })
      if (isSent && process.regState === RegistrationResultState.FORM_ERROR) void showError(process.registrationError)
    })
  }
  provideSubmit(RegistrationOperation.ProcessRegistration, process.doRegistration, { isFirstSend: true })
  provideSubmit(RegistrationOperation.ProcessChangePhone, process.changePhone)
  provideSubmit(RegistrationOperation.ProcessValidatePhone, process.confirmPhoneNumberBySms)

  const registrationProcess = process.register()
  useAnalytics().registrationStart()

  onMounted(async () => {
    useRegistrationModule().mutations.setStartTimeRegistration(Date.now())
    if (useSiteConfigStore().isServiceSuspended) void showError($t('JAVA_REG_ERR_SERVICE_SUSPENDED'))
    await registrationProcess
    if (isStanding() && process.registrationError) await showError(process.registrationError)
  })
  // The form does not wait for the promotion, and a failure is for the application's error handling.
  if (isString(freeBetId) && freeBetId) onMounted(() => process.fetchFreeBetData(freeBetId))

  // The main form closes after this and saves what was typed, which so outlives the visit.
  onBeforeUnmount(process.resetRegistrationState)

  return { isPending }
}
