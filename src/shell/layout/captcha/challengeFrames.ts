/** The frames in which the provider puts its questions. Each widget of this run has left one in the page. */
const selector = 'iframe[src*="bframe"]'

const isShown = (element: Element) => getComputedStyle(element).visibility !== 'hidden'

export const isChallengeVisible = (): boolean => [...document.querySelectorAll(selector)].some(isShown)

/** Calls back when a challenge opens or closes: the provider tells nobody. Answers how to stop. */
export function watchChallenge(report: (isOpen: boolean) => void): () => void {
  let wasOpen = false
  const observer = new MutationObserver((changes) => {
    if (!changes.some(({ target }) => (target as Element).querySelector(selector))) return
    const isOpen = isChallengeVisible()
    if (isOpen === wasOpen) return
    wasOpen = isOpen
    report(isOpen)
  })
  observer.observe(document.body, { attributes: true, subtree: true })
  return () => observer.disconnect()
}
