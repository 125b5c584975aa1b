import { useAppRouter } from '@/core/app/stores/router'
import { DialogAction, PresetName } from '@/core/app/ui-state/dialogs'
import { useIsStanding } from '@/core/utils/dom'
import { whenHistoryRests } from '@/customer/session'
import { useStepDialog, type StepDialog } from '../page/useStepDialog'

/** Dialogs of a screen that goes on, and may navigate, once they have left. They leave with the screen. */
export function useQuestion(id: string) {
  const router = useAppRouter()
  const show = useStepDialog(id)
  const isStanding = useIsStanding()

  /** True when the dialog has left, in whatever way, and the screen is still there. */
  async function tell(dialog: StepDialog, onConfirm?: () => void): Promise<boolean> {
    if (!isStanding()) return false
    await show(dialog, { [DialogAction.CONFIRM]: () => onConfirm?.() })
    if (isStanding()) await whenHistoryRests(router)
    return isStanding()
  }

  /** True when the customer has confirmed. */
  async function ask(dialog: StepDialog): Promise<boolean> {
    let isConfirmed = false
    const canGoOn = await tell({ presetName: PresetName.CONFIRM, ...dialog }, () => (isConfirmed = true))
    return canGoOn && isConfirmed
  }

  return { tell, ask }
}
