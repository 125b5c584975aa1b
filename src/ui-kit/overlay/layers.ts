import { useDeactivatedFlag } from '@/core/utils/dom'
import { onScopeDispose, toValue, watch, type MaybeRefOrGetter } from 'vue'

interface Layer {
  /** Asks the layer to go; it may refuse by staying. */
  dismiss: () => void
  /** A part of the layer below it, which keeps the focus. */
  isInner: boolean
}

/** What lies over the page, the top one last. */
const layers: Layer[] = []

/**
 * What a step back does in place of leaving the page; nothing when the page lies open.
 *
 * The router asks this before it follows a step in the history. It must not ask for steps that the application takes by
 * itself: a layer may answer a dismissal by going back, and would be asked again without end.
 */
export const findDismissal = (): Layer['dismiss'] | undefined => layers.at(-1)?.dismiss

/** Gives a step back to the top layer; false when nothing lies over the page. */
export function takeBackStep(): boolean {
  const dismiss = findDismissal()
  dismiss?.()
  return dismiss !== undefined
}

function dismissOnEscape(event: KeyboardEvent): void {
  // A control inside may have used the key, and in the middle of a word it belongs to the keyboard.
  if (event.key === 'Escape' && !event.defaultPrevented && !event.isComposing) takeBackStep()
}

function addLayer(layer: Layer): void {
  if (layers.length === 0) {
    document.addEventListener('keydown', dismissOnEscape)
    // While somebody listens, the phone leaves its Back key to the page instead of stepping back in the history.
    document.addEventListener('backbutton', takeBackStep)
  }
  layers.push(layer)
}

function removeLayer(layer: Layer): void {
  const place = layers.indexOf(layer)
  if (place === -1) return
  layers.splice(place, 1)
  if (layers.length > 0) return
  document.removeEventListener('keydown', dismissOnEscape)
  document.removeEventListener('backbutton', takeBackStep)
}

/**
 * For what opens over the page: while it is open and on top, Escape and the phone's Back key dismiss it and nothing
 * else. It counts as closed when its component goes, or is put aside with its page.
 */
export function useLayer(isOpen: MaybeRefOrGetter<boolean>, dismiss: () => void, { isInner = false } = {}) {
  const isDeactivated = useDeactivatedFlag()
  const layer: Layer = { dismiss, isInner }

  // At once, and so in the order in which components are set up: what stands inside a layer lies above it.
  watch(
    () => toValue(isOpen) && !isDeactivated.value,
    (isOpen) => (isOpen ? addLayer : removeLayer)(layer),
    { immediate: true, flush: 'sync' },
  )
  onScopeDispose(() => removeLayer(layer))

  return { isTop: () => layers.filter(({ isInner }) => !isInner).at(-1) === layer }
}
