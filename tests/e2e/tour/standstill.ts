import type { Page } from 'playwright-core'

const loaders = '.spinner, .logo-loader, .dotted-loader, .linear-loader, .loader-masked, .skeleton-bar'

/** What the customer would be left with if nothing more happened; nothing when the page has its say. */
function describeStandstill([loaderSelector, isDialogEnough]: readonly [string, boolean]): string | undefined {
  const isSeen = (element: Element) => element.checkVisibility({ visibilityProperty: true })
  if (!document.documentElement.classList.contains('app__content-ready')) return 'the start never ends'
  // What lies behind waits for the customer's answer.
  if (isDialogEnough && [...document.querySelectorAll('[role=dialog]')].some(isSeen)) return undefined
  // The line keeps its loader beside this offer, because it goes on trying by itself.
  if ([...document.querySelectorAll('.load-failure')].some(isSeen)) return undefined
  if (document.body.innerText.includes('Redirecting...')) return 'never moves on'
  // Pictures and games further on begin to load when they come near.
  const isForLater = (element: Element) => {
    const { top, left } = element.getBoundingClientRect()
    const isOutOfSight = top >= innerHeight || left >= innerWidth
    return (
      element.closest('.lazy-image__placeholder') || (isOutOfSight && element.closest('.skeleton-image, .skeleton-bar'))
    )
  }
  const loader = [...document.querySelectorAll(loaderSelector)].find((one) => isSeen(one) && !isForLater(one))
  if (loader) return `endless loader in .${loader.parentElement?.className}`
  const parts = document.querySelector('.main-component')?.children ?? [document.body]
  const content = [...parts].filter((part) => !part.matches('footer')) as HTMLElement[]
  const speaks = content.some((part) => part.innerText.trim() || part.matches('iframe, :has(iframe)'))
  return speaks ? undefined : 'empty without a word'
}

/**
 * Waits until the page has said something and shown no loader for a moment; else tells what it was stuck with. With
 * `closeWords` no dialog speaks for it.
 */
export async function findStandstill(page: Page, closeWords?: () => Promise<void>): Promise<string[]> {
  const end = Date.now() + 30_000
  // Longer than the 300 ms for which loaders stay invisible.
  for (let calmLooks = 0; calmLooks < 5;) {
    await page.waitForTimeout(150)
    await closeWords?.()
    const standstill = await page.evaluate(describeStandstill, [loaders, !closeWords] as const)
    if (standstill && Date.now() > end) return [standstill]
    calmLooks = standstill ? 0 : calmLooks + 1
  }
  return []
}

/** A page inside the frame; the blank and the landing pages do not tell their route. */
export const isShowing = (page: Page, routeName: string) => page.locator(`.content-wrap--${routeName}`).isVisible()
