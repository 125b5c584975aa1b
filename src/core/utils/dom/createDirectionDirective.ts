import type { DirectiveHook } from 'vue'

const SHOWN_FOR = 3000

export interface DirectionValue {
  value?: number | null | undefined
  /** Where the value has moved, in the owner's own words; not needed with `autoDirection`. */
  moveTo?: unknown
}

export type DirectionDirectiveOptions = {
  /** Class names. */
  moveUp: string
  moveDown: string
} & ({ autoDirection: true } | { autoDirection?: false; upDirection: unknown; downDirection: unknown })

/** Marks an element for three seconds when the value bound to it rises or falls. */
export function createDirectionDirective(
  options: DirectionDirectiveOptions,
): DirectiveHook<Element, unknown, DirectionValue | undefined> {
  const { moveUp, moveDown } = options
  const removals = new WeakMap<Element, number>()

  function getClass(now: DirectionValue | undefined, before: DirectionValue | undefined): string | undefined {
    if (options.autoDirection) {
      const difference = (now?.value ?? 0) - (before?.value ?? 0)
      if (difference === 0) return undefined
      return difference > 0 ? moveUp : moveDown
    }
    if (now?.moveTo === options.upDirection) return moveUp
    return now?.moveTo === options.downDirection ? moveDown : undefined
  }

  return (element, { value: now, oldValue: before }, _, previousNode) => {
    // Bound as a plain function it also runs when the element is new, and a first price has not risen.
    if (!previousNode || now?.value === before?.value) return
    const className = getClass(now, before ?? undefined)
    if (className === undefined) return
    // A rise and a fall within three seconds must not leave both marks.
    element.classList.remove(moveUp, moveDown)
    element.classList.add(className)
    window.clearTimeout(removals.get(element))
    removals.set(
      element,
      window.setTimeout(() => element.classList.remove(moveUp, moveDown), SHOWN_FOR),
    )
  }
}
