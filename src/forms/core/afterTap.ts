import { Timer } from '@/core/async'

let isPressing = false
/** A press that turns into dragging or into a menu has no "mouseup". */
const ends = ['mouseup', 'dragend', 'contextmenu']

const listen = (events: readonly string[], isBegun: boolean) =>
  events.forEach((event) => window.addEventListener(event, () => (isPressing = isBegun), true))
listen(['mousedown'], true)
// What has the focus by now can only lose it to another press.
listen([...ends, 'focus'], false)

/**
 * Acts at once, or when the tap under way has landed. A press takes the focus from a field before the tap counts: an
 * error or a hint that is drawn in between pushes the tapped thing away, and the tap is lost.
 */
export function afterTap(act: () => void): void {
  if (!isPressing) {
    act()
    return
  }
  const waiting = new AbortController()
  const finish = () => {
    waiting.abort()
    // The click follows within the same turn.
    Timer.setTimeout(act, 0)
  }
  for (const end of ends) window.addEventListener(end, finish, { capture: true, signal: waiting.signal })
}
