import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'

const scriptsIn = (outDir) => readdirSync(outDir, { recursive: true }).filter((path) => path.endsWith('.js'))

/** The compressed bytes of these scripts of a build, or of all. */
export function weighScripts(outDir, scripts = scriptsIn(outDir)) {
  return [...scripts].reduce((sum, path) => sum + gzipSync(readFileSync(join(outDir, path))).length, 0)
}
