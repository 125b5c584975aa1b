import { relative } from 'node:path'
import { gzipSync } from 'node:zlib'
import { minifySync } from 'vite'

const bare = /^(?:@vue\/|vue-router$|pinia$)/

/** Libraries count whole; so do the parts of one component. */
function nameOf(id) {
  const path = relative('.', id.split('?', 1)[0].replace('\0', ''))
  return /.*node_modules\/((?:@[^/]+\/)?[^/]+)/.exec(path)?.[1] ?? path
}

/** What a module weighs on its own, the container of the compressed format left out. */
function weigh(code) {
  if (!code) return 0
  return gzipSync(minifySync('module.js', code, { compress: true, mangle: true }).code).length - 20
}

/**
 * A build plugin that notes what each script file consists of. Modules compress better together than alone, so the
 * file's compressed size is shared out among them.
 */
export function weighModules() {
  const files = new Map()
  return {
    name: 'weigh-modules',
    generateBundle(_options, bundle) {
      for (const file of Object.values(bundle)) {
        if (file.type !== 'chunk') continue
        const modules = Object.entries(file.modules).map(([id, { code }]) => ({
          name: nameOf(id),
          size: weigh(code),
        }))
        const share = gzipSync(file.code).length / modules.reduce((sum, { size }) => sum + size, 1)
        files.set(
          file.fileName,
          modules.map(({ name, size }) => ({ name, size: size * share })),
        )
      }
    },
    /** The modules in these files, the heaviest first, without those that the bare page has as well. */
    heaviest(fileNames, count) {
      const sizes = new Map()
      for (const { name, size } of fileNames.flatMap((fileName) => files.get(fileName) ?? [])) {
        sizes.set(name, (sizes.get(name) ?? 0) + size)
      }
      return [...sizes]
        .filter(([name]) => !bare.test(name))
        .sort(([, a], [, b]) => b - a)
        .slice(0, count)
    },
  }
}
