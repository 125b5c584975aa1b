import type { Page } from 'playwright-core'
import { findBarriers, loadAxe } from '../barriers'

const loaders = '.spinner, .logo-loader, .dotted-loader, .linear-loader, .loader-masked'

/** Waits until the page has said something and shown no loader for a moment; else tells what it was stuck with. */
export function findStandstill(page: Page, patience = 30_000): Promise<string[]> {
  return page.evaluate(
    async ([selector, limit]) => {
      const isSeen = (element: Element) => element.checkVisibility({ visibilityProperty: true })
      const describe = () => {
        if (!document.documentElement.classList.contains('app__content-ready')) return 'the start never ends'
        // The customer is told of the trouble, and what lies behind waits for an answer.
        if ([...document.querySelectorAll('[role=alertdialog], [role=dialog]')].some(isSeen)) return undefined
        if (document.body.innerText === 'Redirecting...') return 'never moves on'
        // A picture further down begins to load when it comes near.
        const loader = [...document.querySelectorAll(selector)].find(
          (one) => isSeen(one) && !one.closest('.lazy-image__placeholder'),
        )
        if (loader) return `endless loader in .${loader.parentElement?.className}`
        const parts = document.querySelector('.main-component')?.children ?? [document.body]
        const content = [...parts].filter((part) => !part.matches('footer')) as HTMLElement[]
        const speaks = content.some((part) => part.innerText.trim() || part.matches('iframe, :has(iframe)'))
        return speaks ? undefined : 'empty without a word'
      }
      const end = Date.now() + limit
      for (let calmLooks = 0; calmLooks < 4 && Date.now() < end; calmLooks = describe() ? 0 : calmLooks + 1) {
        await new Promise((resolve) => setTimeout(resolve, 100))
      }
      return [describe() ?? []].flat()
    },
    [loaders, patience] as const,
  )
}

function findBlemishes(): string[] {
  const labels = [...document.querySelectorAll('[aria-label], [alt], [placeholder]')].flatMap((element) =>
    ['aria-label', 'alt', 'placeholder'].map((name) => element.getAttribute(name)),
  )
  const text = [document.title, document.body.innerText, ...labels].join('\n')
  const raw = /\b(?:DUV2|JSP?[A-Z]*|BTR)_\w+|_____|\bundefined\b|\bNaN\b|\[object |\{\{|\$\{/g
  const found = [...new Set(text.match(raw))].map((word) => `shows "${word}"`)
  if (document.documentElement.scrollWidth > 320) found.push(`is ${document.documentElement.scrollWidth} px wide`)
  // Android's own Back apart.
  const controls = [...document.querySelectorAll('a[href], button, iframe')]
  if (!controls.some((control) => control.checkVisibility())) found.push('has no way out')
  return found
}

/** All that is wrong with the open page of a window 320 px wide. */
export async function inspect(page: Page): Promise<string[]> {
  const standstill = await findStandstill(page)
  // The frame's own heading comes after the first screen.
  await page
    .locator('h1')
    .first()
    .waitFor({ state: 'attached', timeout: 10_000 })
    .catch(() => {})
  await loadAxe(page)
  return [...standstill, ...(await page.evaluate(findBlemishes)), ...(await findBarriers(page))]
}
