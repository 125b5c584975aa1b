import { shallowReadonly, shallowRef, toValue, watch, type MaybeRefOrGetter } from 'vue'

/** An open-and-closed state that its user may change, until the owner's wish changes. */
export function useOpenState(opened: MaybeRefOrGetter<boolean | undefined>) {
  const isOpen = shallowRef(false)
  watch(
    () => toValue(opened) ?? false,
    (wish) => (isOpen.value = wish),
    { immediate: true },
  )

  return {
    isOpen: shallowReadonly(isOpen),
    toggle: () => void (isOpen.value = !isOpen.value),
    open: () => void (isOpen.value = true),
    close: () => void (isOpen.value = false),
  }
}
