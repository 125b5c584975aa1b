import { onBeforeUnmount, onMounted, type Ref } from 'vue'

/** What had the focus before each dialog. Closed dialogs stay known: several may close in any order. */
const openers = new WeakMap<Element, Element | null>()
const closedDialogs = new WeakSet<Element>()

const focusable =
  'a[href], button, input, select, textarea, summary, iframe, audio[controls], video[controls], [tabindex]'

const findStops = (dialog: HTMLElement) =>
  [...dialog.querySelectorAll<HTMLElement>(focusable)].filter(
    (element) => element.tabIndex >= 0 && !element.matches(':disabled') && element.getClientRects().length > 0,
  )

/** The element to return to. When the dialog that held it has closed as well, the one before that dialog. */
function findOpener(dialog: Element): Element | null {
  const opener = openers.get(dialog) ?? null
  const outer = opener?.closest('[role=dialog]')
  return outer && closedDialogs.has(outer) ? findOpener(outer) : opener
}

/** Takes the focus into a dialog, keeps it there while the dialog is on top, and gives it back in the end. */
export function useDialogFocus(dialog: Readonly<Ref<HTMLElement | null>>, isTop: () => boolean): void {
  const opener = document.activeElement

  function keepTabInside(event: KeyboardEvent): void {
    if (event.key !== 'Tab' || event.defaultPrevented || !dialog.value || !isTop()) return
    const stops = findStops(dialog.value)
    const [first, last] = [stops[0], stops.at(-1)]
    const focused = document.activeElement
    const edge = event.shiftKey ? first : last
    const isAtEdge = focused === edge || (event.shiftKey && focused === dialog.value)
    if (!isAtEdge && dialog.value.contains(focused) && edge) return
    event.preventDefault()
    ;(event.shiftKey ? last : first)?.focus()
  }

  onMounted(() => {
    if (!dialog.value) return
    openers.set(dialog.value, opener)
    // Some dialogs stay in the page while they are closed, and open again.
    closedDialogs.delete(dialog.value)
    // The dialog itself, not its first field, which would open the phone's keyboard. A button may have asked for it.
    if (!dialog.value.contains(document.activeElement)) dialog.value.focus({ preventScroll: true })
    document.addEventListener('keydown', keepTabInside)
  })
  // Before the dialog leaves the page: the next one may be set up in the same moment, and notes who has the focus.
  onBeforeUnmount(() => {
    document.removeEventListener('keydown', keepTabInside)
    if (!dialog.value) return
    closedDialogs.add(dialog.value)
    const focused = document.activeElement
    if (focused && focused !== document.body && !dialog.value.contains(focused)) return
    ;(findOpener(dialog.value) as HTMLElement | null)?.focus({ preventScroll: true })
  })
}
