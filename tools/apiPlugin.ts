import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { normalizePath, type Plugin } from 'vite'
import { generateApi, joinApi } from './generate-api.mjs'

const generated = normalizePath(join(fileURLToPath(import.meta.url), '../../src/api/generated/index.ts'))

/** The typed request functions are made from the schema and the documents, in every mode and on every change. */
export function apiPlugin(): Plugin {
  let isServed = false
  return {
    name: 'generate-api',
    configResolved({ command }) {
      isServed = command === 'serve'
      generateApi()
    },
    // The build cuts pages apart by the hundreds of small modules; a browser that asks for each of them waits a second.
    load(id) {
      return isServed && id === generated ? joinApi() : undefined
    },
    // What fails here is shown in the browser, and the server goes on.
    hotUpdate({ file }) {
      if (this.environment.name === 'client' && file.endsWith('.graphql')) generateApi()
    },
  }
}
