import { chromium } from 'playwright-core'
import { build } from 'vite'
import type { TestProject } from 'vitest/node'
import { findBrowser } from '../../tools/browser.mjs'

declare module 'vitest' {
  interface ProvidedContext {
    browserAddress: string
  }
}

/** Builds the product once and starts one browser; each test file has a back end of its own. */
export default async function setup(project: TestProject) {
  const executablePath = findBrowser()
  if (!executablePath) throw new Error('No browser was found. Run "npm test", which looks for one and installs it.')
  const [browser] = await Promise.all([chromium.launchServer({ executablePath }), build({ logLevel: 'warn' })])
  project.provide('browserAddress', browser.wsEndpoint())
  return () => browser.close()
}
