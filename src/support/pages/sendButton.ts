import { FormSubmitState, type FormSubmitButton } from '@/forms/engine/schema'
import { IconName } from '@/ui-kit/enums'

/** The button of a support form tells how far its request has come. */
export function getSendButton(
  state: FormSubmitState,
  labels: { ready: string; pending: string; sent: string },
): FormSubmitButton {
  if (state === FormSubmitState.PENDING) return { label: labels.pending, isLoading: true }
  if (state === FormSubmitState.SUCCESS) return { label: labels.sent, iconName: IconName.CHECK_FILLED }
  return { label: labels.ready }
}
