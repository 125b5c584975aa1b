import { useHeaderStore } from '@/core/app/stores/root'
import { computed, onBeforeUnmount, onMounted, shallowRef, type Ref } from 'vue'

/**
 * The header's content floats over the page. Its measured height keeps its place free and tells sticky bars where to
 * stop. Only the observer measures it: asking for the size when it is mounted would lay out a half-made page.
 */
export function useHeaderHeight(content: Readonly<Ref<HTMLElement | null>>) {
  const { setHeight } = useHeaderStore()
  const height = shallowRef(0)

  function measure() {
    if (!content.value) return
    height.value = content.value.offsetHeight
    setHeight(height.value)
  }
  const size = new ResizeObserver(measure)

  onMounted(() => content.value && size.observe(content.value))
  onBeforeUnmount(() => size.disconnect())

  return {
    headerStyles: computed(() => (height.value > 0 ? { height: `${height.value}px` } : {})),
    isCalculated: computed(() => height.value > 0),
  }
}
