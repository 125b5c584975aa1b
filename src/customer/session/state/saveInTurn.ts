import { noop } from '@/core/async'
import { useCustomerMemory } from './sessionEnd'

interface SaveInTurn {
  (): Promise<void>
  /** Ends with the savings begun so far. A load waits for it, or it would bring back the record from before them. */
  whenSaved: () => Promise<void>
}

/**
 * For records that are saved as a whole: two quick changes that leave in two requests may overtake each other, and the
 * older one would stay on the server. Gives a function that saves when all earlier savings have ended, the record as it
 * is by then. What still waits when the session ends is not saved for the next customer.
 */
export function useSavingInTurn(saveCurrent: () => Promise<unknown>): SaveInTurn {
  const rememberCustomer = useCustomerMemory()
  let last: Promise<void> = Promise.resolve()

  async function saveAfter(earlier: Promise<void>): Promise<void> {
    const isSameCustomer = rememberCustomer()
    await earlier
    if (isSameCustomer()) await saveCurrent()
  }

  function save(): Promise<void> {
    const saving = saveAfter(last)
    last = saving.catch(noop)
    return saving
  }

  return Object.assign(save, { whenSaved: () => last })
}
