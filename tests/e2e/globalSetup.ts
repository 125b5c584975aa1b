import { execFile } from 'node:child_process'
import { promisify } from 'node:util'
import { chromium } from 'playwright-core'
import { build } from 'vite'
import type { TestProject } from 'vitest/node'
import { findBrowser } from '../../tools/browser.mjs'

declare module 'vitest' {
  interface ProvidedContext {
    browserAddress: string
  }
}

/** In a process of its own, where nothing says that this is a test: the very build that customers get. */
async function buildProduct() {
  const { NODE_ENV: _isTest, VITEST: _runner, ...env } = process.env
  await promisify(execFile)(process.execPath, ['node_modules/vite/bin/vite.js', 'build', '--logLevel', 'warn'], { env })
}

/**
 * Not as a product: Vue shall complain of what is wrong. The development server would send a thousand modules to each
 * window.
 */
const buildGallery = () =>
  build({
    mode: 'development',
    build: { outDir: '.cache/gallery', minify: false, rolldownOptions: { input: 'gallery.html' } },
    // The bundler warns that stories import at once what pages load later.
    logLevel: 'error',
  })

/** Builds the product and the gallery once and starts one browser; each test file has a back end of its own. */
export default async function setup(project: TestProject) {
  const executablePath = findBrowser()
  if (!executablePath) throw new Error('No browser was found. Run "npm test", which looks for one and installs it.')
  const [browser] = await Promise.all([chromium.launchServer({ executablePath }), buildProduct(), buildGallery()])
  project.provide('browserAddress', browser.wsEndpoint())
  return () => browser.close()
}
