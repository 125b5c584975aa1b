/** Milliseconds. Whoever taps again on the same spot sooner has not read what has come there in between. */
const READING_TIME = 400
/** How far apart, in pixels, the two taps of one finger land. */
const SAME_SPOT = 30

interface Tap {
  /** What the customer has seen and meant; see `nameThing`. */
  meant: unknown
  x: number
  y: number
  at: number
}

/** It only takes the taps for a moment, for what lies beneath it. */
const isCover = (element: Element | null) => element?.matches('[data-cover]') ?? false

/** Equal for what a customer would call the same: each failure draws its alert anew, with another "Retry" in it. */
function nameThing(element: Element | null): unknown {
  const control = element?.closest('button, a')
  return control?.matches('[role=alert] button') ? 'a button of an alert' : (control ?? element)
}

function drop(event: Event): void {
  event.preventDefault()
  event.stopImmediatePropagation()
}

/**
 * The second of two quick taps means what the first has met. Where something else lies there by then, the tap counts
 * for nothing: a double tap on "Slip" must not place the bet in it. A cover has not been met: whoever taps it, and goes
 * on until it is gone, is heard.
 *
 * It listens to the window itself, since Vue's listeners tell by the phone's clock whether an event is for them, and
 * that clock may be set back during a visit. How many taps the browser has counted (`event.detail`) says nothing: some
 * phones count each as the first.
 */
export function dropUnreadTaps(): void {
  let last: Tap | undefined
  let isPressed = false
  let isPressDropped = false

  const isQuick = ({ clientX, clientY, timeStamp }: MouseEvent) =>
    last !== undefined &&
    timeStamp - last.at < READING_TIME &&
    Math.hypot(clientX - last.x, clientY - last.y) < SAME_SPOT

  function isUnread(event: MouseEvent): boolean {
    if (!last || !isQuick(event)) return false
    const met = document.elementFromPoint(last.x, last.y)
    return isCover(met) || nameThing(met) !== last.meant
  }

  // A disabled button hears neither press nor click, but a burst goes on over it.
  function onTouch(event: PointerEvent) {
    if (last && isQuick(event) && (event.target as Element).closest(':disabled')) last.at = event.timeStamp
  }

  // The press goes with its tap, because it moves the focus.
  function onPress(event: MouseEvent) {
    isPressed = true
    isPressDropped = isUnread(event)
    if (isPressDropped) drop(event)
  }

  function onClick(event: MouseEvent) {
    // Keys, scripts and the field behind a tapped label click without a press.
    if (!isPressed) return
    isPressed = false
    if (last && (isPressDropped || isUnread(event))) {
      drop(event)
      // Else the third of a burst would count.
      last.at = event.timeStamp
    } else if (!isCover(event.target as Element)) {
      last = { meant: nameThing(event.target as Element), x: event.clientX, y: event.clientY, at: event.timeStamp }
    }
  }

  window.addEventListener('pointerdown', onTouch, { capture: true })
  window.addEventListener('mousedown', onPress, { capture: true })
  window.addEventListener('click', onClick, { capture: true })
}
