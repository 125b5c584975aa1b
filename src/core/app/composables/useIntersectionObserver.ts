import { toError } from '@/core/errors'
import { logger } from '@/core/logging'
import { onBeforeUnmount, onMounted, shallowReadonly, shallowRef, type Ref } from 'vue'

/**
 * Tells whether an element is on the screen, from the moment its component is mounted. The element must be there by
 * then. `once` ends the watch when the element has been seen. `isAvailable` is false where the web view cannot watch.
 */
export function useIntersectionObserver(
  target: Readonly<Ref<Element | null | undefined>>,
  callback: (isIntersecting: boolean | undefined) => void,
  options?: IntersectionObserverInit,
  once = false,
) {
  const isAvailable = shallowRef('IntersectionObserver' in window)
  let observer: IntersectionObserver | undefined

  onMounted(() => {
    if (!target.value || !isAvailable.value) return
    try {
      observer = new IntersectionObserver(([entry]) => {
        callback(entry?.isIntersecting)
        if (once && entry?.isIntersecting) observer?.disconnect()
      }, options)
      observer.observe(target.value)
    } catch (failure) {
      logger.error(toError(failure))
      isAvailable.value = false
    }
  })
  onBeforeUnmount(() => observer?.disconnect())

  return { isAvailable: shallowReadonly(isAvailable) }
}
