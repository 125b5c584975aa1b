import { toError } from '@/core/errors'
import { logger } from '@/core/logging'
import { onBeforeUnmount, onMounted, shallowReadonly, shallowRef, type Ref } from 'vue'

type Target = Readonly<Ref<Element | null | undefined>>

/**
 * Hands on the reports of an `IntersectionObserver`, oldest first, while its component is mounted. The element must be
 * there by then. `isAvailable` is false where the web view cannot watch.
 */
export function useIntersectionReports(
  target: Target,
  onReports: (reports: IntersectionObserverEntry[]) => void,
  options?: IntersectionObserverInit,
) {
  const isAvailable = shallowRef('IntersectionObserver' in window)
  let observer: IntersectionObserver | undefined
  const stop = () => observer?.disconnect()

  onMounted(() => {
    if (!target.value || !isAvailable.value) return
    try {
      observer = new IntersectionObserver(onReports, options)
      observer.observe(target.value)
    } catch (failure) {
      logger.error(toError(failure))
      isAvailable.value = false
    }
  })
  onBeforeUnmount(stop)

  return { isAvailable: shallowReadonly(isAvailable), stop }
}

/** Tells whether an element is on the screen. `once` ends the watch when the element has been seen. */
export function useIntersectionObserver(
  target: Target,
  callback: (isIntersecting: boolean | undefined) => void,
  options?: IntersectionObserverInit,
  once = false,
) {
  const { isAvailable, stop } = useIntersectionReports(target, report, options)

  // A quick change comes as several reports at once, of which only the last still holds.
  function report(reports: IntersectionObserverEntry[]) {
    const isIntersecting = reports.at(-1)?.isIntersecting
    callback(isIntersecting)
    if (once && isIntersecting) stop()
  }

  return { isAvailable }
}
