import { useHeaderStore } from '@/core/stores/root'
import { computed, onBeforeUnmount, onMounted, shallowRef, type Ref } from 'vue'

/** The header floats over the page; its measured height keeps its place free and tells sticky bars where to stop. */
export function useHeaderHeight(element: Readonly<Ref<HTMLElement | null>>) {
  const height = shallowRef(0)
  const { setHeight } = useHeaderStore()

  function measure() {
    if (!element.value) return
    // The header keeps its own height once that is set, so its content is what tells the true one.
    height.value = (element.value.firstElementChild as HTMLElement | null)?.offsetHeight ?? 0
    setHeight(height.value)
  }

  const children = new MutationObserver(measure)
  const visibility =
    typeof IntersectionObserver === 'undefined'
      ? undefined
      : new IntersectionObserver((entries) => {
          measure()
          if (entries.some(({ isIntersecting }) => isIntersecting)) visibility?.disconnect()
        })

  onMounted(() => {
    measure()
    if (!element.value) return
    children.observe(element.value, { childList: true, subtree: true })
    visibility?.observe(element.value)
  })
  onBeforeUnmount(() => {
    children.disconnect()
    visibility?.disconnect()
  })

  return {
    headerStyles: computed(() => (height.value > 0 ? { height: `${height.value}px` } : {})),
    isCalculated: computed(() => height.value > 0),
  }
}
