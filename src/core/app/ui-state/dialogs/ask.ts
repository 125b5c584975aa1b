import { useIsStanding } from '@/core/utils/dom'
import type { DialogOptions, DialogRequest } from './dialog'
import { useDialogs, type DialogHandle } from './dialogs.store'
import { DialogAction, PresetName } from './enums'
import { usePageDialog } from './usePageDialog'

/**
 * The answer of the customer; nothing when the dialog has left without one, as all of a customer's do with the session.
 * Only an answer may lead to another page: the end of a session does so by itself, and says why.
 */
export type Ask = (request: DialogRequest) => Promise<DialogAction | undefined>

const answers = [
  DialogAction.CONFIRM,
  DialogAction.SECONDARY_CLICK,
  DialogAction.ADDITIONAL_BUTTON,
  DialogAction.MODAL_CLOSE,
]

async function readAnswer({ subscribe, promise }: DialogHandle): Promise<DialogAction | undefined> {
  let answer: DialogAction | undefined
  for (const action of answers) subscribe({ [action]: () => void (answer = action) })
  await promise
  return answer
}

/**
 * For what the customer must hear whatever becomes of the page: how something that they have set going has ended, and
 * questions of the application itself. Act on the answer only as far as it does not need the page.
 */
export const askAnywhere: Ask = (request) => readAnswer(useDialogs().showDialog(request))

/**
 * For questions of a page: they leave with its component, read or not, and then there is no answer to act on.
 *
 *     const ask = useAsk()
 *     if ((await ask({ presetName: PresetName.ALERT_WARNING, options })) === DialogAction.MODAL_CLOSE) router.back()
 */
export function useAsk(): Ask {
  const showPageDialog = usePageDialog()
  const isStanding = useIsStanding()

  return async (request) => {
    if (!isStanding()) return undefined
    const answer = await readAnswer(showPageDialog(request))
    return isStanding() ? answer : undefined
  }
}

/** For a yes or no to a question of a page. Leaving the page is a no. */
export function useConfirm(): (question: DialogOptions) => Promise<boolean> {
  const ask = useAsk()
  let isAsking = false

  return async (options) => {
    // The second of two quick taps comes before the dialog covers the button.
    if (isAsking) return false
    isAsking = true
    const answer = await ask({ presetName: PresetName.CONFIRM, options })
    isAsking = false
    return answer === DialogAction.CONFIRM
  }
}
