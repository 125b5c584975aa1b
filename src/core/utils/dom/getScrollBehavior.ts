/** Smooth only for people who have nothing against movement. */
export function getScrollBehavior(isSmooth = true): ScrollBehavior {
  return isSmooth && !window.matchMedia('(prefers-reduced-motion: reduce)').matches ? 'smooth' : 'auto'
}
