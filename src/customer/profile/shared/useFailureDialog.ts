import { showFailure } from '@/core/app/ui-state/outcome'
import { useIsStanding } from '@/core/utils/dom'

/**
 * Tells of a change that has failed, and ends when the dialog has left. Once the page is gone the failure is thrown
 * again for the application's handler: the customer must not believe that the change was saved.
 */
export function useFailureDialog(): (failure: unknown, title: string) => Promise<void> {
  const isStanding = useIsStanding()

  return async (failure, title) => {
    if (!isStanding()) throw failure
    await showFailure(failure, title).promise
  }
}
