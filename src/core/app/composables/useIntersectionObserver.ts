import { onBeforeUnmount, onMounted, type Ref } from 'vue'

/**
 * Tells whether an element is on the screen, from the moment its component is mounted. The element must be there by
 * then. `once` ends the watch when the element has been seen.
 */
export function useIntersectionObserver(
  target: Readonly<Ref<Element | null | undefined>>,
  callback: (isIntersecting: boolean | undefined) => void,
  options?: IntersectionObserverInit,
  once = false,
): void {
  if (!('IntersectionObserver' in window)) return
  let observer: IntersectionObserver | undefined

  onMounted(() => {
    if (!target.value) return
    observer = new IntersectionObserver(([entry]) => {
      callback(entry?.isIntersecting)
      if (once && entry?.isIntersecting) observer?.disconnect()
    }, options)
    observer.observe(target.value)
  })
  onBeforeUnmount(() => observer?.disconnect())
}
