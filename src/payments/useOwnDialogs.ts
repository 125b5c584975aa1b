import { useAppRouter } from '@/core/app/stores/router'
import { DialogAction, type DialogRequest } from '@/core/app/ui-state/dialogs'
import { StringUtils } from '@/core/utils/text'
import { whenHistoryRests } from '@/customer/session'
import { usePageDialogs } from './lists/usePageDialogs'

const answers = [
  DialogAction.CONFIRM,
  DialogAction.SECONDARY_CLICK,
  DialogAction.ADDITIONAL_BUTTON,
  DialogAction.MODAL_CLOSE,
]

/** A dialog's message is markup, and a server's message is not. */
export const messageOf = ({ message }: Error): string => StringUtils.escapeSpecialCharacters(message)

/** Questions that leave with the component that has asked them. */
export function useOwnDialogs() {
  const router = useAppRouter()
  const { show, isLeft } = usePageDialogs()

  /** Gives the customer's answer; nothing when the dialog was closed without one, or the component is gone. */
  return async function ask(request: DialogRequest): Promise<DialogAction | undefined> {
    const dialog = show(request)
    let answer: DialogAction | undefined
    for (const action of answers) dialog?.subscribe({ [action]: () => void (answer = action) })
    await dialog?.promise
    if (answer) await whenHistoryRests(router)
    return isLeft() ? undefined : answer
  }
}
