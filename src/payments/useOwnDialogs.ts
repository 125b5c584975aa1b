import { useAppRouter } from '@/core/app/stores/router'
import { DialogAction, useDialogs, type DialogRequest } from '@/core/app/ui-state/dialogs'
import { StringUtils } from '@/core/utils/text'
import { whenHistoryRests } from '@/customer/session'
import { onBeforeUnmount } from 'vue'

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
  const { showDialog, closeDialog } = useDialogs()
  const openIds = new Set<string>()
  let isGone = false

  onBeforeUnmount(() => {
    isGone = true
    openIds.forEach(closeDialog)
  })

  /** Gives the customer's answer; nothing when the dialog was closed without one, or the component is gone. */
  return async function ask(request: DialogRequest): Promise<DialogAction | undefined> {
    if (isGone) return undefined
    const { id, subscribe, promise } = showDialog(request)
    let answer: DialogAction | undefined
    for (const action of answers) subscribe({ [action]: () => void (answer = action) })
    openIds.add(id)
    await promise
    openIds.delete(id)
    if (answer) await whenHistoryRests(router)
    return isGone ? undefined : answer
  }
}
