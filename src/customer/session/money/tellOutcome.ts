import type { DialogHandle } from '@/core/app/ui-state/dialogs'
import { reloadQuietly, rethrowSessionEnd, showFailure } from '@/core/app/ui-state/outcome'
import { useCustomerMemory } from '../state/sessionEnd'
import { useUnreadResultStore } from './unreadResult.store'
import { mayBeDone } from './useMoneyWrites'

interface Telling<Answer> {
  showDone: (answer: Answer) => DialogHandle | undefined
  /** In place of the usual dialog. */
  showFailed?: (failure: unknown) => DialogHandle
  /** Stands over the usual dialog, but only when the server has refused: anything else may have been carried out. */
  failureTitle?: string
  /** Loads what may have changed. */
  reload: () => Promise<unknown>
}

/**
 * Carries out what the customer has confirmed, and tells how that has ended as soon as the server has said it: the
 * reloads run beside, and may hang. Whoever has gone on to another page hears it there; the next customer does not.
 */
export async function tellOutcome<Answer>(
  carryOut: () => Promise<Answer>,
  { showDone, showFailed, failureTitle, reload }: Telling<Answer>,
): Promise<DialogHandle | undefined> {
  const isSameCustomer = useCustomerMemory()()
  const [outcome] = await Promise.allSettled([carryOut()])
  if (!isSameCustomer()) return undefined

  const failure: unknown = outcome.status === 'rejected' ? outcome.reason : undefined
  rethrowSessionEnd(failure)
  void reloadQuietly(reload())
  const tellFailure = showFailed ?? ((error) => showFailure(error, mayBeDone(error) ? undefined : failureTitle))
  const dialog = outcome.status === 'fulfilled' ? showDone(outcome.value) : tellFailure(failure)
  if (dialog) void useUnreadResultStore().markUnreadUntil(dialog.promise)
  return dialog
}
