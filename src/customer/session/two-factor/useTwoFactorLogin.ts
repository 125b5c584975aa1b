import { PinCodeErrorCode } from '@/api'
import { GqlApiServiceError } from '@/api/client'
import { Timer } from '@/core/async'
import { convertToBaseError } from '@/core/errors'
import { RouteName } from '@/core/routing'
import { useIsStanding } from '@/core/utils/dom'
import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { askAnywhere, PresetName } from '@/core/app/ui-state/dialogs'
import { computed, onBeforeUnmount, shallowRef } from 'vue'
import { usePinCodeModule } from '../pin/pinCode.module'
import { PinCodeStep } from '../pin/PinCodeStep'
import { useUserStore } from '../user/user.store'
import { useNavigationFailure } from '../visit/useNavigationFailure'

/** Seconds for the code, unless the site configuration names others. */
const DURATION_TIMEOUT = 60
/** Seconds of grace after them. */
const DURATION_DELAY = 2
const mostFailures = 5

/** Finishes a login that the server holds back for the code of the authenticator app. */
export function useTwoFactorLogin(resetForm: () => void) {
  const { $t } = useI18n()
  const router = useAppRouter()
  const user = useUserStore()

  const timeout = useSiteConfigStore().g2svInactiveInterval || DURATION_TIMEOUT
  const currentDuration = shallowRef(timeout)
  const durationPercentage = computed(() => Math.max(0, Math.round((100 * currentDuration.value) / timeout)))
  /** Stays set after a code that was right: the router is about to leave the page. */
  const isPending = shallowRef(false)
  const hasLeavingFailed = useNavigationFailure()
  const isStanding = useIsStanding()
  let failCount = 0

  const backToLogin = () => router.replace({ name: RouteName.LOGIN })

  const loginDurationTimer = Timer.setInterval(() => {
    currentDuration.value -= 1
    if (currentDuration.value <= -DURATION_DELAY && !isPending.value) void backToLogin()
  }, 1000)
  onBeforeUnmount(() => Timer.clearInterval(loginDurationTimer))

  async function processLogin(tfaCode: string) {
    if (isPending.value) return
    isPending.value = true
    try {
      await user.authG2sv({ tfaCode, tfaFailCount: failCount, tfaLoginDuration: currentDuration.value })
    } catch (error) {
      if (!isStanding()) return
      const needsPin = convertToBaseError(error).code.equals(PinCodeErrorCode.PIN_CODE_VERIFICATION_NEEDED)
      await (needsPin ? askForPin() : showFailure(error))
    }
  }

  /** The code was right, and the customer has a PIN for the login as well. */
  async function askForPin() {
    user.setPinCodeData({ pinCode: '' })
    usePinCodeModule().mutations.setStep(PinCodeStep.LOGIN)
    await router.replace({ name: RouteName.PIN_CODE }).finally(() => (isPending.value = false))
  }

  async function showFailure(error: unknown) {
    isPending.value = false
    // A lost connection is no wrong code.
    if (error instanceof GqlApiServiceError) {
      failCount += 1
      resetForm()
    }
    // The time for the code may run out under it.
    await askAnywhere({
      presetName: PresetName.ALERT_WARNING,
      options: { title: $t('DUV2_MODALTITLE_ATTENTION'), confirmMessage: convertToBaseError(error).message },
    })
    if (failCount >= mostFailures && isStanding()) await backToLogin()
  }

  return { durationPercentage, isPending: computed(() => isPending.value && !hasLeavingFailed.value), processLogin }
}
