/*
 * Sends the customer's comment on a rating and settles what becomes of the form. The caller opens
 * it through isOpen and calls send; the outcome is either a dialog, which closes the form, or a
 * message about a taken address, which leaves it open for another try. Once the page has been
 * left, no outcome is shown.
 */
import { FeedbackChannel, type PromotionRating } from '@/api'
import { GqlApiServiceError } from '@/api/client'
import { useI18n } from '@/core/app/i18n'
import { PresetName, useDialogs, type DialogOptions } from '@/core/app/ui-state/dialogs'
import { rethrowSessionEnd } from '@/core/app/ui-state/outcome'
import { useCustomerDataStore, useSessionEnd, useVisit } from '@/customer/session'
import { FeedbackErrorCode, useUserResponse } from '@/support'
import { ModalWidth } from '@/ui-kit/enums'
import { shallowReadonly, shallowRef, watch } from 'vue'
import type { PromotionRecord } from '../../promotions/records'

export interface Feedback {
  comment: string
  email: string
}

/** An address that belongs to another customer, and what the server says of it. */
export interface TakenEmail {
  email: string
  message: string
}

/**
 * The class is checked first, because other errors need not carry extensions.
 */
const isEmailTaken = (error: unknown): error is GqlApiServiceError =>
  error instanceof GqlApiServiceError && error.extensions.errorCode === FeedbackErrorCode.EMAIL_ALREADY_EXISTS

/** Sends the reason for a rating. It belongs to the page: who closes the form early still hears how the sending ended. */
export function useRatingFeedback(getPromotion: () => PromotionRecord, getRating: () => PromotionRating) {
  const { $t } = useI18n()
  const { showDialog } = useDialogs()
  const { sendUserResponse } = useUserResponse()
  const customer = useCustomerDataStore()
  const rememberVisit = useVisit()

  const isOpen = shallowRef(false)
  const submitting = shallowRef(false)
  const takenEmail = shallowRef<TakenEmail>()
  useSessionEnd(() => (isOpen.value = false))
  // Opening and closing both clear the message. The sync flush does it at the assignment itself,
  // so a late run cannot wipe a message set afterwards.
  watch(isOpen, () => (takenEmail.value = undefined), { flush: 'sync' })

  function closeWith(presetName: PresetName, options: DialogOptions) {
    // Through the watcher above this also drops a message about a taken address.
    isOpen.value = false
    showDialog({ presetName, options })
  }

  async function send({ comment, email }: Feedback): Promise<void> {
    // Must be taken before the request: the later checks compare with the visit in which the
    // customer pressed send.
    const isSameVisit = rememberVisit()
    const { actionId, promotionType } = getPromotion()
    submitting.value = true
    takenEmail.value = undefined
    try {
      // A valid address on record wins over the typed one, which counts only when there is none.
      await sendUserResponse({
        body: comment,
        channel: FeedbackChannel.PROMOACTION,
        actionId: String(actionId),
        lbType: promotionType ?? undefined,
        rating: getRating(),
        email: customer.haveValidEmailValue ? customer.email : email,
      })
      if (!isSameVisit()) return
      closeWith(PresetName.ALERT_SUCCESS, {
        title: $t('DUV2_FEEDBACK_SENT'),
        confirmMessage: $t('DUV2_THANK_YOU_FOR_FEEDBACK'),
      })
    } catch (error) {
      // Stands before the visit check, so what it rethrows reaches the caller even after the page
      // was left.
      rethrowSessionEnd(error)
      if (!isSameVisit()) return
      // The message needs a field to stand at. If the form was closed meanwhile, or the address on
      // record was sent, a taken address ends in the general warning instead.
      const hasEmailField = isOpen.value && !customer.haveValidEmailValue
      if (hasEmailField && isEmailTaken(error)) {
        takenEmail.value = { email, message: error.message }
        return
      }
      closeWith(PresetName.ALERT_WARNING, {
        title: $t('JS_CAPTION_ATTENTION'),
        confirmMessage: $t('DUV2_USER_FEEDBACK_IS_NOT_SENT'),
        width: ModalWidth.DEFAULT,
      })
    } finally {
      // Runs after the early returns too, so the form never stays locked.
      submitting.value = false
    }
  }

  return { isOpen, submitting: shallowReadonly(submitting), takenEmail: shallowReadonly(takenEmail), send }
}
