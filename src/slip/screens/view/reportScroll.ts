/** Keeps a scroll of the slip's content from the page. Pulling beyond the top is no scroll: it may drag the sheet. */
export function reportScroll(event: Event, report: (event: Event) => void): void {
  if (!(event.target instanceof Element) || event.target.scrollTop < 0) return
  event.stopPropagation()
  report(event)
}
