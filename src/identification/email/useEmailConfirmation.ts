/*
 * Works out which stage of the email confirmation the page shows, and runs the actions that change
 * it. The stage is computed from the result of the last token check and from flags in the customer
 * and user stores, so the methods only update those. A new token clears the old result and starts
 * a check. The page's button either repeats that check or asks for another letter.
 */
import { freshRead } from '@/api/client'
import { useI18n } from '@/core/app/i18n'
import { useTooltipStore } from '@/core/app/ui-state/dialogs'
import { useIsLoggedIn } from '@/core/app/stores/session'
import { noop } from '@/core/async'
import { convertToBaseError } from '@/core/errors'
import { useIsStanding } from '@/core/utils/dom'
import { useCustomerDataStore, useUserStore } from '@/customer/session'
import { computed, onBeforeUnmount, shallowRef, watch, type Ref } from 'vue'
import { EmailConfirmationState as Stage } from './EmailConfirmationState'

type CheckResult = Stage.CONFIRM_SUCCESS | Stage.WRONG_TOKEN | Stage.TECH_ERROR

/** Checks the token of a confirmation link; without one, tells where the confirmation stands. */
export function useEmailConfirmation(token: Readonly<Ref<string>>) {
  const { $t } = useI18n()
  const customer = useCustomerDataStore()
  const user = useUserStore()
  const tooltips = useTooltipStore()
  const { isLoggedIn } = useIsLoggedIn()
  const isStanding = useIsStanding()

  const checkResult = shallowRef<CheckResult>()
  const isPending = shallowRef(false)

  const confirmEmailStage = computed(() => {
    // Stands before the isEmailConfirmed test: once the customer data is loaded again, a link that
    // has just worked would otherwise turn into ALREADY_CONFIRMED.
    if (checkResult.value === Stage.CONFIRM_SUCCESS) return checkResult.value
    if (customer.isEmailConfirmed) {
      // A check whose answer was lost may have worked after all, and then the link must not be called useless.
      return checkResult.value === Stage.TECH_ERROR ? Stage.CONFIRM_SUCCESS : Stage.ALREADY_CONFIRMED
    }
    if (user.tooManyConfirmationLinkRequests) return Stage.TOO_MANY_REQUESTS
    // A token without a result means that its check has not ended, so the stages for a sent or
    // missing letter below apply only without a token.
    if (token.value) return checkResult.value ?? Stage.PENDING_CHECK
    if (user.confirmationLinkWasSent) return Stage.WAIT_FOR_CONFIRMATION
    return customer.haveValidEmailValue ? Stage.EMAIL_IS_NOT_CONFIRMED : Stage.EMAIL_UNKNOWN
  })

  async function check(checked: string): Promise<CheckResult> {
    try {
      return (await user.confirmEmailByToken(checked)) ? Stage.CONFIRM_SUCCESS : Stage.TECH_ERROR
    } catch (error) {
      return convertToBaseError(error).code.equals('INVALID_VERIFICATION_TOKEN') ? Stage.WRONG_TOKEN : Stage.TECH_ERROR
    }
  }

  async function makeVerificationRequest(): Promise<void> {
    const checked = token.value
    checkResult.value = undefined
    const result = await check(checked)
    // Another link may have been opened during the wait, and the answer for the old token must not
    // be shown for the new one.
    if (checked === token.value) checkResult.value = result
    if (!isLoggedIn.value) return
    // After a technical error the customer is read afresh, because the address may be confirmed
    // all the same, and the stage then becomes CONFIRM_SUCCESS. If this reading fails too, the
    // error stage simply stays.
    if (result === Stage.CONFIRM_SUCCESS) await user.loadUserData()
    else if (result === Stage.TECH_ERROR) await user.loadCustomerData(freshRead(true)).catch(noop)
  }

  async function sendAgain(): Promise<void> {
    if (isPending.value) return
    isPending.value = true
    await user.resendVerificationEmail().finally(() => (isPending.value = false))
    // The page was left during the request and its cleanup has already run, so flags raised since
    // then are cleared once more.
    if (!isStanding()) return forgetRequests()
    if (user.tooManyConfirmationLinkRequests) return
    user.setConfirmationLinkWasSent(true)
    tooltips.showTooltip({ notificationText: $t('DUV2_REQUEST_SUBMITTED') })
  }

  function forgetRequests() {
    user.setConfirmationLinkWasSent(false)
    user.setTooManyConfirmationLinkRequests(false)
  }

  // The status page and every link share one instance of the page.
  watch(
    token,
    async () => {
      checkResult.value = undefined
      // Without a token the flags stay as they are, so WAIT_FOR_CONFIRMATION survives the way back
      // to the status page.
      if (!token.value) return
      forgetRequests()
      if (!customer.isEmailConfirmed) await makeVerificationRequest()
    },
    { immediate: true },
  )
  onBeforeUnmount(forgetRequests)

  // After a technical error the same token is tried again; in the other stages the button sends a
  // new letter.
  const onConfirmClick = () => (confirmEmailStage.value === Stage.TECH_ERROR ? makeVerificationRequest() : sendAgain())

  return { confirmEmailStage, isPending, sendAgain, onConfirmClick }
}
