import { useIntersectionReports } from '@/core/app/composables'
import { shallowReadonly, shallowRef, type ShallowRef } from 'vue'

/** Whether an element is at least partly in view; not before the web view has looked. */
export function useElementVisibility(element: Readonly<ShallowRef<Element | null>>) {
  const isVisible = shallowRef(false)
  useIntersectionReports(element, (reports) => (isVisible.value = reports.at(-1)?.isIntersecting ?? false))
  return shallowReadonly(isVisible)
}
