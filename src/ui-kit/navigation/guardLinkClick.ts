/**
 * Whether a tap on a link is ours to handle; its default action is then prevented. Taps with a modifier key and links
 * to another window stay with the web view.
 */
export function guardLinkClick(event: MouseEvent): boolean {
  if (event.metaKey || event.altKey || event.ctrlKey || event.shiftKey) return false
  if (event.defaultPrevented || event.button > 0) return false
  const link = event.currentTarget
  if (link instanceof Element && /_blank/i.test(link.getAttribute('target') ?? '')) return false
  event.preventDefault()
  return true
}
