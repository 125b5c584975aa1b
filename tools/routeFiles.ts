import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { normalizePath, type Plugin } from 'vite'
import { frameParts } from '../src/shell/router/frameParts.ts'

const moduleId = 'virtual:route-files'
/** The frame's own files must open also when nothing else can be loaded, so their lists come with the first script. */
const frameOwners = new Set(['shell', 'ui-kit'])
/** The popup comes with the home page. */
const loadedAtStart = [...frameParts, 'ReferralProgramPopup']
const isInRouteFolder = (path: string) => /\/route\/[^/]+\.\w+$/.test(path)

/** "slip", or "sportline/event" where a folder holds several subjects. */
const ownerOf = (path: string) => /^(?:(?:customer|sportline|device)\/)?[^/]+/.exec(path)?.[0] ?? path

/** The paths of the files in `route` folders, by owner and name. Paths begin below `src`. */
export function groupRouteFiles(paths: readonly string[]): Map<string, Map<string, string>> {
  const owners = new Map<string, Map<string, string>>()
  const taken = new Map<string, string>()
  for (const path of paths.filter(isInRouteFolder).sort()) {
    const name = /\/([A-Z]\w*)\.(?:vue|ts)$/.exec(path)?.[1]
    if (!name) throw new Error(`src/${path} would ship as a page. Move it out of the folder "route".`)
    if (taken.has(name)) throw new Error(`src/${path} has the name of src/${taken.get(name)}. Rename one of them.`)
    taken.set(name, path)
    // Every start loads these, and would load the whole lists of their subjects with them.
    const owner = loadedAtStart.includes(name) ? 'frame-parts' : ownerOf(path)
    owners.set(owner, (owners.get(owner) ?? new Map<string, string>()).set(name, path))
  }
  return owners
}

function writeLoaders(files: ReadonlyMap<string, string>): string {
  return `{ ${[...files].map(([name, path]) => `${name}: () => import('/src/${path}')`).join(', ')} }`
}

function writeIndex(owners: ReturnType<typeof groupRouteFiles>): string {
  const lists = [...owners].map(([owner, files]) => {
    const list = frameOwners.has(owner)
      ? `async () => ({ default: ${writeLoaders(files)} })`
      : `() => import('${moduleId}/${owner}-routes')`
    return `{ names: ${JSON.stringify([...files.keys()])}, load: ${list} }`
  })
  return `export default [${lists.join(',\n')}]`
}

/**
 * A page appears in the application when its file does. A loader names every script and style sheet of its page, which
 * is too much for the first script: that one knows the names only, and each subject has a list that is loaded lazily.
 */
export function routeFiles(): Plugin {
  let source = ''
  return {
    name: 'route-files',
    configResolved: ({ root }) => void (source = join(root, 'src')),
    resolveId: (id) => (id.startsWith(moduleId) ? `\0${id}` : undefined),
    load(id) {
      if (!id.startsWith(`\0${moduleId}`)) return undefined
      const owners = groupRouteFiles(readdirSync(source, { recursive: true, encoding: 'utf8' }).map(normalizePath))
      const owner = /route-files\/(.+)-routes$/.exec(id)?.[1]
      return owner ? `export default ${writeLoaders(owners.get(owner) ?? new Map())}` : writeIndex(owners)
    },
    hotUpdate({ type, file, modules }) {
      if (type === 'update' || !isInRouteFolder(file)) return undefined
      const lists = [...this.environment.moduleGraph.idToModuleMap].filter(([id]) => id.startsWith(`\0${moduleId}`))
      return [...modules, ...lists.map(([, list]) => list)]
    },
  }
}
