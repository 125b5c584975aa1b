import { shallowReadonly, shallowRef, watch } from 'vue'

/** A widget's frame is made when its slide is first shown, and then stays. */
export function useWasActive(isActive: () => boolean) {
  const wasActive = shallowRef(isActive())
  watch(isActive, () => (wasActive.value = true), { once: true })
  return shallowReadonly(wasActive)
}
