import { onBeforeUnmount, onMounted, shallowReadonly, shallowRef, type ShallowRef } from 'vue'

/** Whether an element is at least partly in view; not before the web view has looked. */
export function useElementVisibility(element: Readonly<ShallowRef<Element | null>>) {
  const isVisible = shallowRef(false)
  let observer: IntersectionObserver | undefined

  onMounted(() => {
    if (!element.value) return
    observer = new IntersectionObserver((reports) => (isVisible.value = reports.at(-1)?.isIntersecting ?? false))
    observer.observe(element.value)
  })
  onBeforeUnmount(() => observer?.disconnect())

  return shallowReadonly(isVisible)
}
