// The whole application in the test's own process, where its memory can be read.
import { getRootStore } from '@/core/app/stores/modules'
import type { AppRouter } from '@/core/app/stores/router'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { memoryKeyStore } from '@/device/testing/standInPhone'
import { createConfiguredApp } from '@/shell/boot/createConfiguredApp'
import { readdirSync } from 'node:fs'
import { omit, pickBy } from 'lodash-es'
import { getActivePinia } from 'pinia'
import { afterEach, beforeEach, vi } from 'vitest'
import { isReadonly, isRef, watch, type App } from 'vue'
import { endTimers } from '../timers'
import { Inspector, MemoryReader, type Memory } from './memory'

/**
 * Serves twice: as the prefix for importing a file, and as the mark at which `MemoryReader` cuts
 * the address of a script. '/src/slip/slip.store.ts' becomes 'slip/slip.store.ts', the same name
 * that `files` holds, and a module's own variables are read only if the two agree.
 */
const sources = '/src/'

/** Those that ship. Read from the disk, since the cache of translated files does not notice a new one. */
const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(
  (file) =>
    /(?<!\.(test|story|d))\.(ts|vue)$/.test(file) && !/^main\.ts|^ui-kit\/gallery|^api\/generated|testing\//.test(file),
)

interface StoreFile {
  file: string
  useStore: () => object
}

/**
 * The few fields of Vue's virtual nodes that the walk through the page needs.
 */
interface Drawn {
  component?: Component | null
  suspense?: { activeBranch: Drawn } | null
  children?: unknown
}

interface Component {
  type: { __name?: string }
  subTree: Drawn
  /**
   * What `setup` returned, with its refs intact. The usual `setupState` unwraps them, and
   * `pickState` could not tell state from plain values.
   */
  devtoolsRawSetupState: object
  /** Pages that are put aside and come back as they were. */
  __v_cache?: Map<unknown, Drawn>
}

/**
 * Walks down from a node and returns each component it meets, parents first. A node is a suspense,
 * of which the active branch is followed, a component, or a plain element with children. Texts and
 * nulls among the children become objects without a component and so add nothing.
 */
function findComponents({ component, suspense, children }: Drawn): Component[] {
  if (suspense) return findComponents(suspense.activeBranch)
  if (!component)
    return Array.isArray(children) ? children.flatMap((child) => findComponents(Object(child) as Drawn)) : []
  const pages = [...(component.__v_cache?.values() ?? [])]
  // The cache also holds the page on show, which is reached through `subTree` already. Without
  // this filter it would be walked twice.
  const aside = pages.filter((drawn) => drawn.component !== component.subTree.component)
  return [component, ...[component.subTree, ...aside].flatMap(findComponents)]
}

/** What a component or a store can change by itself. */
const pickState = (members: object) => pickBy(members, (value) => isRef(value) && !isReadonly(value))

/**
 * Has to be called at the top of a test file, because it registers hooks. What it returns works
 * only inside a test: modules, router and page are there once `beforeEach` has run.
 */
export function useWholeApp() {
  const current = useBackendInTests({ line: { frozen: true, live: 20 } })
  const keyStore = memoryKeyStore({ IS_FIRST_LAUNCH: 'false' })
  const inspector = new Inspector()
  let modules: [file: string, module: object][] = []
  let router: AppRouter
  let drawn: Drawn
  let app: App

  beforeEach(async () => {
    const fingerprint = { isAvailable: async () => true, registerSecret: async () => {}, loadSecret: async () => '' }
    vi.stubGlobal('phonePlugins', { keyStore, fingerprint })
    // This page has no IndexedDB, frames or style sheets, and says so at every turn.
    for (const level of ['info', 'warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue()
    document.body.innerHTML = '<div id="app"></div>'
    // Imports each file, needed by the start or not, so that `stores` can list stores that nothing
    // has used yet. It comes after the stubs, so that code that runs on import meets them.
    modules = await Promise.all(
      files.map(async (file): Promise<[string, object]> => [file, { ...(await import(sources + file)) }]),
    )
    await createConfiguredApp()
    // Vue leaves the application and its topmost node on the element it was mounted on. The node
    // is kept once; the walk starts from it anew each time and so sees the page as it is then.
    const root = document.querySelector('#app') as unknown as { __vue_app__: App; _vnode: Drawn }
    drawn = root._vnode
    app = root.__vue_app__
    router = app.config.globalProperties.$router as AppRouter
    await test.settle()
    // Creates each store now, so that the first reading has a value for its members. A store born
    // later would have nothing to be compared with. Creating them may send requests, hence the
    // second settling.
    for (const { useStore } of test.stores) useStore()
    await test.settle()
  })

  // Else the application would run on while its stores and its page are taken away.
  afterEach(async () => {
    // Timers go first, so that none fires while the page is being taken down.
    endTimers()
    app.unmount()
    await test.settle()
  })

  const test = {
    get backend() {
      return current.server.backend
    },

    settle: () => current.server.settle(),

    /** All that the sources declare, used or not. */
    get stores(): StoreFile[] {
      return modules
        .filter(([file]) => /\.(store|module)\.ts$/.test(file))
        .flatMap(([file, module]) =>
          Object.entries(module)
            .filter(([name]) => /^use\w+(Store|Module)$/.test(name))
            .map(([, useStore]) => ({ file, useStore: useStore as StoreFile['useStore'] })),
        )
    },

    /** The files of all stores that change from now on. */
    watchStores(): ReadonlySet<string> {
      const changed = new Set<string>()
      for (const { file, useStore } of test.stores) {
        const store = useStore()
        // A module keeps its state under `state`, while a Pinia store has its members on itself.
        const state = 'state' in store ? (store.state as object) : store
        const members = Object.keys(state).filter((name) => !/^[$_]/.test(name))
        // Runs in the very moment of a change, so even a value that is set and taken back within
        // one step marks its file. There is no call at the beginning: what a store holds already
        // does not count.
        watch(
          members.map((name) => () => Reflect.get(state, name)),
          () => changed.add(file),
          { deep: 1, flush: 'sync' },
        )
      }
      return changed
    },

    async open(address: string) {
      await router.push(address)
      await test.settle()
    },

    // Gathers everything into one reader, under names that begin with where a thing is held; these
    // beginnings are what exceptions.ts matches. The inspector is shared by all readings, since it
    // remembers what it found out about each function.
    readState(): Memory {
      const reader = new MemoryReader(sources, inspector)
      // The file is given a second time as the one whose own variables may be read, so they are
      // noted here and not again under each store that closes over them.
      for (const [file, module] of modules) reader.read(file, module, file)
      const { _s: stores } = getActivePinia() as unknown as { _s: Map<string, object> }
      for (const [id, store] of stores) reader.read(`store ${id}`, store)
      const { modules: contexts } = getRootStore() as unknown as { modules: Map<string, Record<string, object>> }
      for (const [name, { state, actions }] of contexts) {
        reader.read(`module ${name}`, { ...state, ...omit(actions, 'state', 'getters', 'mutations', 'module') })
      }
      // Components of the same type share a name, and their values are gathered as a set under it.
      // One without a setup state adds nothing, as `pickBy` makes an empty object of undefined.
      for (const { type, devtoolsRawSetupState: state } of findComponents(drawn)) {
        reader.read(`component ${type.__name}`, pickState(state))
      }
      reader.read('local storage', Object.fromEntries(Object.entries(localStorage)))
      reader.read('session storage', Object.fromEntries(Object.entries(sessionStorage)))
      reader.read('key store', Object.fromEntries(keyStore.held))
      reader.read('document', { cookie: document.cookie })
      // Comes last, when no scope has to be read any more: it releases the handles through which
      // they are read.
      inspector.letGo()
      return reader.result
    },
  }
  return test
}
