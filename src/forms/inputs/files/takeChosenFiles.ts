/** The files of a "change" event. The element is emptied: it would not report the same choice a second time. */
export function takeChosenFiles({ target }: Event): File[] {
  const element = target as HTMLInputElement
  // A copy, because the element's own list is emptied with it.
  const files = Array.from(element.files ?? [])
  element.value = ''
  return files
}
