/** Scrolls a row to a place; smoothly only for people who have nothing against movement. */
export function scrollSideways(row: Element, left: number, isSmooth = false): void {
  const isCalm = window.matchMedia('(prefers-reduced-motion: reduce)').matches
  row.scrollTo({ left, behavior: isSmooth && !isCalm ? 'smooth' : 'auto' })
}
