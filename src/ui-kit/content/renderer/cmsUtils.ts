const toggleClass = (selector: string, className: string) => {
  for (const element of document.querySelectorAll(selector)) element.classList.toggle(className)
}

/** Texts are written by people: a selector that is none must not reach the error dialog. */
function quietly(action: () => void): void {
  try {
    action()
  } catch {
    // The text asked for something that does not exist.
  }
}

/** What texts of the content system may call. */
export const cmsUtils = {
  /** One of the texts between the "|", each with the same chance. */
  selectOne(text: string): string {
    const pieces = text.split('|')
    return pieces[Math.floor(Math.random() * pieces.length)] ?? ''
  },
  phoneCall: (number: string): void => quietly(() => window.location.assign(`tel:${number}`)),
  toggleBlocksVisibility: (selector: string): void => quietly(() => toggleClass(selector, 'hidden')),
  toggleSelectorClass: (selector: string, className: string): void => quietly(() => toggleClass(selector, className)),
}
