import { useTimeout } from '@/core/utils/dom'
import { shallowReadonly, shallowRef, toValue, type MaybeRefOrGetter } from 'vue'
import type { SlipEntryId } from '../../slipEntryId'

/** A finger that is already on its way to a fast stake still finds it after the keyboard was dismissed. */
const BLOCK_LINGERS = 200

/** Which single's stake is being edited, when each of several singles has its own. */
export function useSinglesEditing(errorDelay: MaybeRefOrGetter<number>) {
  const focusedId = shallowRef<SlipEntryId>()
  /** The fast stakes and the keyboard stand under this single. */
  const lastFocusedId = shallowRef<SlipEntryId>()
  /** Half a stake is nearly always out of range: its error waits until the typing has paused. */
  const hiddenErrorsId = shallowRef<SlipEntryId>()

  const showErrors = () => void (hiddenErrorsId.value = undefined)
  const errorTimer = useTimeout(showErrors)
  const release = useTimeout(close)

  function focus(id: SlipEntryId) {
    release.stop()
    focusedId.value = id
    lastFocusedId.value = id
  }

  function blur() {
    focusedId.value = undefined
    showErrors()
    release.start(BLOCK_LINGERS)
  }

  function close() {
    focusedId.value = undefined
    lastFocusedId.value = undefined
  }

  function markEdit(id: SlipEntryId) {
    hiddenErrorsId.value = id
    errorTimer.start(toValue(errorDelay))
  }

  return {
    focusedId: shallowReadonly(focusedId),
    lastFocusedId: shallowReadonly(lastFocusedId),
    hiddenErrorsId: shallowReadonly(hiddenErrorsId),
    focus,
    blur,
    close,
    markEdit,
    showErrors,
  }
}
