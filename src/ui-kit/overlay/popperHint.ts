import type { Instance } from '@popperjs/core'
import type { ObjectDirective } from 'vue'
import './popperHint.css'
import { loadPopper } from './popperOptions'

type HintText = string | null | undefined

/** The hint of one element: a title, and a popup from a tap on the element to the next tap anywhere. */
class Hint {
  private popup: HTMLElement | undefined
  private popper: Instance | undefined
  private closedBy: Event | undefined

  constructor(private readonly element: HTMLElement) {
    element.addEventListener('click', this.open)
  }

  setText(text: string): void {
    this.element.title = text
    if (!this.popup) return
    this.popup.textContent = text
    void this.popper?.update()
  }

  remove(): void {
    this.element.removeEventListener('click', this.open)
    this.element.removeAttribute('title')
    this.close()
  }

  private readonly open = async (event: Event): Promise<void> => {
    // The tap that closes the popup may have been on the element itself.
    if (event === this.closedBy) return
    const popup = document.createElement('div')
    popup.className = 'app-hint-popup'
    popup.role = 'status'
    popup.textContent = this.element.title
    this.popup = popup
    document.body.append(popup)
    // In the capture phase: it has passed for this tap, and nothing can hide the next one.
    document.addEventListener('click', this.close, true)

    const createPopper = await loadPopper()
    if (this.popup !== popup) return
    this.popper = createPopper(this.element, popup, {
      placement: 'auto',
      modifiers: [{ name: 'offset', options: { offset: [0, 4] } }],
    })
  }

  private readonly close = (event?: Event): void => {
    this.closedBy = event
    document.removeEventListener('click', this.close, true)
    this.popper?.destroy()
    this.popper = undefined
    this.popup?.remove()
    this.popup = undefined
  }
}

const hints = new WeakMap<HTMLElement, Hint>()

function update(element: HTMLElement, text: HintText): void {
  if (!text) {
    hints.get(element)?.remove()
    hints.delete(element)
    return
  }
  if (!hints.has(element)) hints.set(element, new Hint(element))
  hints.get(element)?.setText(text)
}

/** Explains an element: `v-popper-hint="text"`. The text is never read as markup. */
export const popperHint: ObjectDirective<HTMLElement, HintText> = {
  mounted: (element, { value }) => update(element, value),
  updated: (element, { value, oldValue }) => value !== oldValue && update(element, value),
  beforeUnmount: (element) => update(element, ''),
}
