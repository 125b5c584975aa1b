/*
 * Scrolls an element along with the mouse from the press until the release, listening on the
 * window so that the drag continues outside the element.
 */
import { onScopeDispose, toValue, type MaybeRefOrGetter } from 'vue'

/** Lets a mouse drag a sideways-scrolling element, as a finger does. */
export function useSwipeByDnD(container: MaybeRefOrGetter<Element | null | undefined>) {
  const drag = ({ movementX }: MouseEvent) => {
    const element = toValue(container)
    // Moving 30 pixels left takes 50 to 80.
    if (element) element.scrollLeft -= movementX
  }
  const release = () => {
    window.removeEventListener('mousemove', drag)
    window.removeEventListener('mouseup', release)
  }
  // Unmounting in the middle of a drag would otherwise leave both listeners on the window.
  onScopeDispose(release)

  return {
    swipeByDnDonMouseDown() {
      window.addEventListener('mousemove', drag)
      window.addEventListener('mouseup', release)
    },
  }
}
