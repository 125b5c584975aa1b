import { Timer } from '@/core/async'
import { onDeactivated, onScopeDispose, shallowReadonly, shallowRef } from 'vue'

/** How long after its two durations a fade is ended, whatever became of its markers. */
const grace = 300

export interface FilterFadeProps {
  disabled?: boolean | undefined
  fadeInDuration: number
  fadeOutDuration: number
}

/** What a page needs of its `FilterTransition`. */
export interface ListTransition {
  isActive(): boolean
  enable(): void
}

/**
 * The steps of one change of filter. The marker of the old filter leaves while that of the new one enters:
 *
 *     beforeLeave(old), beforeEnter(new)   the list fades out and still shows the old filter
 *     afterLeave                           it shows the new filter and fades in
 *     afterEnter                           the selected filter rules again
 */
export function useFilterFade(props: Readonly<FilterFadeProps>, onChangeId: (id: string | null) => void) {
  const isFadeOut = shallowRef(false)
  const isRunning = shallowRef(false)
  let isEnabled = false
  let activeId: string | null = null
  let nextId: string | null = null
  let deadline = 0

  function show(id: string | null) {
    activeId = id
    onChangeId(id)
    // The strip ignores taps during a fade, so one that never ends would leave the customer stuck.
    if (id !== null) deadline ||= Timer.setTimeout(finish, props.fadeOutDuration + props.fadeInDuration + grace)
  }

  function finish() {
    Timer.clearTimeout(deadline)
    deadline = 0
    nextId = null
    isFadeOut.value = false
    isRunning.value = false
    show(null)
  }

  const hooks = {
    beforeLeave(id: string) {
      if (props.disabled || !isEnabled) return
      isRunning.value = true
      isFadeOut.value = true
      show(id)
    },
    beforeEnter(id: string) {
      if (!props.disabled) nextId = id
    },
    afterLeave() {
      if (props.disabled) return
      // The new filter may have no item in the strip; nothing enters then.
      if (nextId === null) return finish()
      isFadeOut.value = false
      show(nextId)
      nextId = null
    },
    afterEnter() {
      if (props.disabled) return
      // With a fade-in shorter than the fade-out this comes first, and the leaving ends the fade.
      if (isFadeOut.value) nextId = null
      else finish()
    },
  }

  const disable = () => void (isEnabled = false)
  onDeactivated(disable)
  onScopeDispose(() => Timer.clearTimeout(deadline))

  return {
    hooks,
    isFadeOut: shallowReadonly(isFadeOut),
    operations: {
      getActiveTransitionId: () => activeId,
      /** Reactive: a page can wait for the end of a fade. */
      isActive: () => isRunning.value,
      enable: () => void (isEnabled = true),
      disable,
    },
  }
}
