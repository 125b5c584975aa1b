import { onBeforeUnmount, onMounted } from 'vue'

/** The keyboard and a growing footer take the lower end of the scroll area; what stood there moves up with it. */
export function useBottomInView(getArea: () => HTMLElement | undefined): void {
  let height = 0
  const observer = new ResizeObserver(() => {
    const area = getArea()
    // A hidden window has no height.
    if (!area?.clientHeight) return
    if (area.clientHeight < height) area.scrollTop += height - area.clientHeight
    height = area.clientHeight
  })
  onMounted(() => {
    const area = getArea()
    if (area) observer.observe(area)
  })
  onBeforeUnmount(() => observer.disconnect())
}
