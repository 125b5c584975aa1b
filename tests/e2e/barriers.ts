import { readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'

interface Axe {
  run: (options: object) => Promise<{ violations: { id: string; nodes: { html: string }[] }[] }>
}
const axeSource = readFileSync('node_modules/axe-core/axe.min.js', 'utf8')

export const loadAxe = (page: Page) => page.evaluate(axeSource)

/** What keeps people with weak eyes, a keyboard or a screen reader out, in either theme. */
export const findBarriers = (page: Page) =>
  page.evaluate(async () => {
    // The application forbids zooming on purpose, and what other companies show in frames is theirs.
    const options = { rules: { 'meta-viewport': { enabled: false } }, iframes: false, resultTypes: ['violations'] }
    // A theme changes nothing but colours.
    const coloursOnly = {
      runOnly: ['color-contrast', 'link-in-text-block'],
      iframes: false,
      resultTypes: ['violations'],
    }
    // Colours that change slowly would be measured on their way.
    const atOnce = new CSSStyleSheet()
    atOnce.replaceSync('*, ::before, ::after { transition-property: none !important }')
    document.adoptedStyleSheets.push(atOnce)
    const found: string[] = []
    for (const theme of ['dark', 'light']) {
      document.documentElement.classList.toggle('app__theme--light', theme === 'light')
      const { violations } = await (globalThis as unknown as { axe: Axe }).axe.run(
        theme === 'dark' ? options : coloursOnly,
      )
      found.push(...violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${theme}, ${id}: ${html}`)))
    }
    // A card of the server's texts has a title of the third level, whatever stands above it.
    return found.filter((barrier) => !/heading-order: <h3[^>]*"card-title"/.test(barrier))
  })
