import { isObject } from '@/core/guards'
import { computed, effectScope, markRaw, reactive } from 'vue'

/** Getters and actions get ready in `$init`, once, when their module is registered. */
interface Initialised {
  $init: (store: RootStore) => void
}

export interface ModuleOptions {
  readonly name: string
  readonly state: new () => object
  readonly getters: new () => Initialised
  readonly mutations: new () => object
  readonly actions: new () => Initialised
}

interface RegisteredModule {
  state: object
  getters: object
  mutations: object
  actions: object
}

function define(target: object, members: Record<string, unknown>): void {
  for (const [name, value] of Object.entries(members)) Object.defineProperty(target, name, { value })
}

/** A getter runs again only after something that it read has changed. */
function cacheGetters(getters: object): void {
  let level = Object.getPrototypeOf(getters) as object
  while (level !== Object.prototype) {
    for (const [name, { get, set }] of Object.entries(Object.getOwnPropertyDescriptors(level))) {
      // The level nearest to the object wins. Its `super.name` still reaches the getter that it replaces.
      if (!get || set || Object.hasOwn(getters, name)) continue
      const cell = computed(() => get.call(getters) as unknown)
      Object.defineProperty(getters, name, { get: () => cell.value, enumerable: true })
    }
    level = Object.getPrototypeOf(level) as object
  }
}

/** Holds the state and the objects of all class-style modules, each under its name. */
export class RootStore {
  private readonly modules = new Map<string, RegisteredModule>()
  private readonly scope = effectScope(true)

  /** State that is there before its module takes the place of the module's initial state. */
  constructor(readonly state: Record<string, unknown> = {}) {}

  hasModule(name: string): boolean {
    return this.modules.has(name)
  }

  /** The first module of a name stays. */
  registerModule(options: ModuleOptions): void {
    const { name } = options
    if (this.hasModule(name)) return
    const held = this.state[name]
    const state = reactive(isObject(held) ? held : new options.state())
    this.state[name] = state

    // Raw, so that a component or store that holds them does not make them reactive once more.
    const getters = markRaw(new options.getters())
    const mutations = markRaw(new options.mutations())
    const actions = markRaw(new options.actions())
    const context = markRaw({ state, getters, mutations, actions })
    define(getters, { state, getters })
    define(mutations, { state })
    define(actions, { ...context, module: options })
    cacheGetters(getters)

    // Registered before it is initialised, so that modules which use each other do not loop.
    this.modules.set(name, context)
    // What it watches is the module's own; else it would end with the component that was the first to use it.
    this.scope.run(() => {
      getters.$init(this)
      actions.$init(this)
    })
  }

  /** Ends what the modules watch and their refreshes. */
  stop(): void {
    this.scope.stop()
  }

  getContext(name: string): object | undefined {
    return this.modules.get(name)
  }

  /** Calls an action by a string: the module's name, "/" and the action's name. */
  dispatch(path: string, payload?: unknown): unknown {
    const [name = '', action = ''] = path.split('/')
    const actions = this.modules.get(name)?.actions as Record<string, unknown> | undefined
    const run = actions?.[action]
    if (typeof run !== 'function') throw new Error(`There is no action "${path}". Its module must be registered first.`)
    return run.call(actions, payload) as unknown
  }
}

let rootStore: RootStore | undefined

/** The one store of the application. A state that the page brings along is taken over. */
export function getRootStore(): RootStore {
  if (!rootStore) {
    const { __INITIAL_STATE__: state } = window as { __INITIAL_STATE__?: unknown }
    rootStore = new RootStore(isObject(state) ? { ...state } : {})
  }
  return rootStore
}

/** The next use makes a new store; for tests, which share their page. */
export function resetRootStore(): void {
  rootStore?.stop()
  rootStore = undefined
}
