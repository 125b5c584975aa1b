import { nextTick, onScopeDispose, shallowReadonly, shallowRef } from 'vue'

/** Measuring waits until scrolling or resizing has rested for this long. */
const restTime = 40

/** A dropdown anchored on a button, which it follows when the page or a modal around it scrolls. */
export function useDropdown({ ignoreScroll = false, ignoreResize = false } = {}) {
  const isDropdownShown = shallowRef(false)
  const dropdownButton = shallowRef<HTMLElement | null>(null)
  const dropdownProps = shallowRef({ top: 0, left: 0, width: 0 })
  let timer: ReturnType<typeof setTimeout> | undefined

  function measure(): void {
    if (!dropdownButton.value) return
    const { bottom, left, width } = dropdownButton.value.getBoundingClientRect()
    dropdownProps.value = { top: bottom, left, width }
  }
  function measureLater(): void {
    clearTimeout(timer)
    timer = setTimeout(measure, restTime)
  }
  function stopFollowing(): void {
    clearTimeout(timer)
    window.removeEventListener('scroll', measureLater, true)
    window.removeEventListener('resize', measureLater)
  }
  onScopeDispose(stopFollowing)

  function openDropdown(): void {
    if (isDropdownShown.value) return
    measure()
    isDropdownShown.value = true
    // Scroll events do not bubble: in the capture phase the window hears those of a modal's content too.
    if (!ignoreScroll) window.addEventListener('scroll', measureLater, { capture: true, passive: true })
    if (!ignoreResize) window.addEventListener('resize', measureLater)
  }

  function focusOnDropdownButton(): void {
    dropdownButton.value?.focus()
  }

  async function closeDropdown(): Promise<void> {
    isDropdownShown.value = false
    stopFollowing()
    await nextTick()
    focusOnDropdownButton()
  }

  return {
    isDropdownShown: shallowReadonly(isDropdownShown),
    dropdownButton,
    dropdownProps: shallowReadonly(dropdownProps),
    openDropdown,
    closeDropdown,
    focusOnDropdownButton,
  }
}
