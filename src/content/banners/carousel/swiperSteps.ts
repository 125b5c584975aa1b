export const getViewportWidth = (): number => window.innerWidth || document.documentElement.clientWidth

/** By how many banners the strip moves: on wide screens, which show several at once, by two at some places. */
export function getSwiperSteps(active: number, count: number, width: number): { forward: number; back: number } {
  const twoAt = (position: number) => (active === position ? 2 : 1)
  if (width >= 1280) return { forward: twoAt(count - 3), back: twoAt(count - 1) }
  if (width >= 1024) return { forward: twoAt(count - 2), back: twoAt(0) }
  return { forward: 1, back: 1 }
}
