import { useAppRouter } from '@/core/app/stores/router'
import { DialogAction, usePageDialog, type DialogRequest } from '@/core/app/ui-state/dialogs'
import { StringUtils } from '@/core/utils/text'
import { useIsStanding } from '@/core/utils/dom'
import { whenHistoryRests } from '@/customer/session'

const answers = [
  DialogAction.CONFIRM,
  DialogAction.SECONDARY_CLICK,
  DialogAction.ADDITIONAL_BUTTON,
  DialogAction.MODAL_CLOSE,
]

/** A dialog's message is markup, and a server's message is not. */
export const messageOf = ({ message }: Error): string => StringUtils.escapeSpecialCharacters(message)

/** Dialogs that leave with the component that has opened them. */
export function useOwnDialogs() {
  const router = useAppRouter()
  const showPageDialog = usePageDialog()
  const isStanding = useIsStanding()

  /** Gives the customer's answer; nothing when the dialog was closed without one, or the component is gone. */
  return async function ask(request: DialogRequest): Promise<DialogAction | undefined> {
    if (!isStanding()) return undefined
    const { subscribe, promise } = showPageDialog(request)
    let answer: DialogAction | undefined
    for (const action of answers) subscribe({ [action]: () => void (answer = action) })
    await promise
    if (answer) await whenHistoryRests(router)
    return isStanding() ? answer : undefined
  }
}
