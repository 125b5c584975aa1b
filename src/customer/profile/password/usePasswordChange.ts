/*
 * Sends the new password, tells the customer the result and has the saved logins of the account
 * deleted. The returned handler admits one run at a time, and the run includes its dialogs. The
 * page may be left during any wait, so the success dialog and the step back each ask first whether
 * it still stands.
 */
import { getWriteOutcome, WriteOutcome } from '@/api/client'
import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { askAnywhere, PresetName } from '@/core/app/ui-state/dialogs'
import { useIsStanding } from '@/core/utils/dom'
import { useCasAuthStore, useCustomerDataStore, useUserStore } from '@/customer/session'
import type { FormOutput } from '@/forms/engine/schema'
import { useFailureDialog } from '../shared/useFailureDialog'

/** Gives the handler of the password form's submit. */
export function usePasswordChange(resetForm: () => void): (output: FormOutput) => Promise<void> {
  const { $t } = useI18n()
  const router = useAppRouter()
  const user = useUserStore()
  const customer = useCustomerDataStore()
  const casAuth = useCasAuthStore()
  const isStanding = useIsStanding()
  const tellFailure = useFailureDialog()
  let isSending = false

  async function tellChanged(): Promise<void> {
    const answer = await askAnywhere({
      presetName: PresetName.ALERT_SUCCESS,
      options: {
        title: $t('DUV2_PROFILE_UPDATE_PASSWORD'),
        buttons: [{ label: $t('DUV2_PROFILE_UPDATE_PASSWORD_BUTTON') }],
      },
    })
    // The dialog can end without an answer, and the page can go while it is open; a step back
    // would then move the customer away from somewhere else.
    if (answer && isStanding()) router.back()
  }

  async function change(oldPassword: string, newPassword: string): Promise<void> {
    // Read before the request, so that the deletion names the right account even if the session
    // ends meanwhile.
    const username = customer.login
    try {
      await user.changePassword({ oldPassword, newPassword })
    } catch (error) {
      // Unless the change is known not to have been carried out, the new password may be in force,
      // for example when the answer got lost.
      if (getWriteOutcome(error) !== WriteOutcome.NOT_CARRIED_OUT) void casAuth.deleteSavedLogins({ username })
      await tellFailure(error, $t('DUV2_MODALTITLE_ATTENTION'))
      resetForm()
      return
    }
    if (isStanding()) await tellChanged()
    // Wherever the customer is by now: the saved logins hold the old password.
    await casAuth.deleteSavedLogins({ username })
  }

  return async ({ formData, errors }) => {
    if (errors || isSending) return
    isSending = true
    try {
      await change(String(formData['oldPassword']), String(formData['newPassword']))
    } finally {
      // Also reached when `tellFailure` throws because the page has gone.
      isSending = false
    }
  }
}
