// Takes a picture of a page as the phone shows it:
//   node tools/shot.mjs /gallery.html?story=VButton button.png [--theme light] [--width 412] [--height 915] [--full] [--axe]
// An address without a host is served from this folder for the time of the picture.
// With --axe the page is also checked for what keeps people with a screen reader or weak eyes out.
import { readFileSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { chromium } from 'playwright-core'
import { createServer } from 'vite'
import { findBrowser } from './browser.mjs'

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    theme: { type: 'string' },
    width: { type: 'string', default: '412' },
    height: { type: 'string', default: '915' },
    full: { type: 'boolean', default: false },
    axe: { type: 'boolean', default: false },
  },
})
const [address, file] = positionals
if (!address || !file) {
  console.error(
    'An address and a file are needed. Example: node tools/shot.mjs /gallery.html gallery.png --theme light',
  )
  process.exit(1)
}

/** A machine that also runs the tests takes minutes to put a page together for the first time. */
const patience = 300_000

const isLocal = address.startsWith('/')
const server = isLocal ? await createServer({ server: { port: 0 }, logLevel: 'error' }) : undefined
await server?.listen()
// With these, letters stand exactly as in the design's pictures; by default they sit up to 1 px lower and wider apart.
const args = ['--font-render-hinting=none', '--disable-font-subpixel-positioning']
const browser = await chromium.launch({ executablePath: findBrowser(), args, timeout: patience })
try {
  const page = await browser.newPage({
    viewport: { width: Number(values.width), height: Number(values.height) },
    deviceScaleFactor: 2,
    hasTouch: true,
    isMobile: true,
  })
  page.setDefaultTimeout(patience)
  page.on('console', (message) => message.type() === 'error' && console.error(message.text()))
  page.on('pageerror', (error) => console.error(error))
  // The gallery shows all stories at once: one that takes the focus would scroll the picture away from the beginning.
  await page.addInitScript(() => {
    const { focus } = HTMLElement.prototype
    HTMLElement.prototype.focus = function () {
      focus.call(this, { preventScroll: true })
    }
  })
  await page.goto(new URL(address, server?.resolvedUrls?.local[0]).href, { waitUntil: 'networkidle' })
  if (values.theme) {
    await page.evaluate(
      (isLight) => document.documentElement.classList.toggle('app__theme--light', isLight),
      values.theme === 'light',
    )
  }
  // Its icons come after the network has gone quiet.
  if (address.includes('/gallery.html')) await page.waitForSelector('html[data-ready]')
  await page.evaluate(() => document.fonts.ready)
  await page.screenshot({ path: file, fullPage: values.full })
  if (values.axe) {
    await page.evaluate(readFileSync(new URL('../node_modules/axe-core/axe.min.js', import.meta.url), 'utf8'))
    const { violations } = await page.evaluate(() => globalThis.axe.run())
    for (const { id, help, nodes } of violations) {
      console.error(`${id}: ${help}`)
      for (const { html } of nodes) console.error(`  ${html.slice(0, 200)}`)
    }
    if (violations.length > 0) process.exitCode = 1
  }
} finally {
  await browser.close()
  await server?.close()
}
