import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'

const folder = join(fileURLToPath(import.meta.url), '../../src/ui-kit/icons/drawings')
const moduleName = 'virtual:icon-sprite'

/** The first screen's icons, and those of the page that tells about a lost connection. The page itself carries them. */
const firstIcons = [
  'arrow-left',
  'attention-outline',
  'bell',
  'chat',
  'chevron',
  'connection-lost',
  'cross',
  'dropdown',
  'expand-down',
  'expand-right',
  'expand-up',
  'fastgames',
  'gears',
  'hamburger',
  'home',
  'lock',
  'plus',
  'plus-small',
  'promos',
  'search',
  'star',
  'star-alt',
  'star-outline',
  'stream',
  'triangle',
  'triangle-down',
  'zero-margin',
]

/** The symbols of the icons that the page carries from the start (`first`), or of all others. */
export function iconSymbols(which: 'first' | 'others'): string {
  return readdirSync(folder)
    .map((file) => file.replace('.svg', ''))
    .filter((name) => firstIcons.includes(name) === (which === 'first'))
    .map((name) => {
      const drawing = /^<svg [^>]*viewBox="0 0 24 24">(.*)<\/svg>\s*$/s.exec(
        readFileSync(join(folder, `${name}.svg`), 'utf8'),
      )
      if (!drawing) throw new Error(`The icon ${name}.svg is no plain drawing. Draw it in a view box of 0 0 24 24.`)
      return `<symbol id="icon-${name}" viewBox="0 0 24 24">${drawing[1]}</symbol>`
    })
    .join('')
}

/** Puts the icon sprite into every page: the first screen's icons at once, the others as a module of their own. */
export function iconSprite(): Plugin {
  return {
    name: 'icon-sprite',
    resolveId: (id) => (id === moduleName ? `\0${moduleName}` : undefined),
    load: (id) => (id === `\0${moduleName}` ? `export default ${JSON.stringify(iconSymbols('others'))}` : undefined),
    transformIndexHtml: () => [
      {
        tag: 'svg',
        // Not "display: none" in an attribute: the page's security policy forbids written styles.
        attrs: { id: 'icon-sprite', width: '0', height: '0', 'aria-hidden': 'true' },
        children: iconSymbols('first'),
        injectTo: 'body-prepend',
      },
    ],
  }
}
