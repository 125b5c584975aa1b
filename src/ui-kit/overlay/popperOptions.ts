import type { Modifier, Options } from '@popperjs/core'
import { loadChunkWithRetry } from '@/core/app/stores/root'
import type { PopperPosition } from '../enums'

export type PopperModifiers = Options['modifiers']

export interface PopperLayout {
  position: PopperPosition
  modifiers: PopperModifiers
  hasOffset: boolean
  isReferenceWide: boolean
}

/** The first thing that opens fetches the code that finds its place. */
export const loadPopper = () =>
  loadChunkWithRetry(async () => ({ default: (await import('@popperjs/core')).createPopper }))

/** Four pixels away from the reference, along the side on which the content stands. */
const offset = { name: 'offset', options: { offset: [0, 4] } }

const sameWidth: Modifier<'sameWidth', object> = {
  name: 'sameWidth',
  enabled: true,
  phase: 'beforeWrite',
  requires: ['computeStyles'],
  fn: ({ state, instance }) => {
    const width = `${state.rects.reference.width}px`
    const isNew = state.elements.popper.style.width !== width
    state.styles['popper'] = Object.assign({}, state.styles['popper'], { width })
    // The place was worked out for the old width.
    if (isNew) void instance.update()
  },
}

/** Of two modifiers with one name, the later one's fields hold. */
export function getPopperOptions({ position, modifiers, hasOffset, isReferenceWide }: PopperLayout): Partial<Options> {
  return {
    placement: position,
    modifiers: [...modifiers, ...(isReferenceWide ? [sameWidth] : []), ...(hasOffset ? [offset] : [])],
  }
}
