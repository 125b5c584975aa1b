/*
 * Ties four classes and a name into a module that takes its place in the root store on first use.
 * `useStoreModule` fetches the application's root store, asks the factory for a module, registers
 * it there and hands back the context that the store holds under its name. The module object
 * itself keeps no state, so two objects of the same name lead to the same state, getters,
 * mutations and actions. The mappers go the same way and then pick out single members.
 */
import { Memoize } from '@/core/async'
import { computed, type ComputedRef } from 'vue'
import type { Actions, Getters, Mutations } from './moduleClasses'
import { getRootStore, type RootStore } from './rootStore'

/** A module as other code sees it. */
export interface ModuleContext<State, ModuleGetters, ModuleMutations, ModuleActions> {
  readonly state: Readonly<State>
  readonly getters: ModuleGetters
  readonly mutations: ModuleMutations
  readonly actions: ModuleActions
}

/**
 * `register` must run before `context`, and may run again for the same store without effect.
 */
export interface StoreModule<Context> {
  register: (store: RootStore) => void
  context: (store: RootStore) => Context
}

export type ContextOf<Module> = Module extends StoreModule<infer Context> ? Context : never

export interface ModuleDefinition<State, ModuleGetters, ModuleMutations, ModuleActions> {
  state: new () => State
  getters: new () => ModuleGetters
  mutations: new () => ModuleMutations
  actions: new () => ModuleActions
}

export class NamedStoreModule<
  State extends object,
  ModuleGetters extends Getters<State>,
  ModuleMutations extends Mutations<State>,
  ModuleActions extends Actions<State, ModuleGetters, ModuleMutations>,
> implements StoreModule<ModuleContext<State, ModuleGetters, ModuleMutations, ModuleActions>> {
  constructor(
    private readonly definition: ModuleDefinition<State, ModuleGetters, ModuleMutations, ModuleActions>,
    readonly name: string,
  ) {}

  /**
   * The copy has the same name, so within one root store whichever of the two registers first
   * serves both.
   */
  clone(): NamedStoreModule<State, ModuleGetters, ModuleMutations, ModuleActions> {
    return new NamedStoreModule(this.definition, this.name)
  }

  register(store: RootStore): void {
    if (!this.isRegistered(store)) store.registerModule({ name: this.name, ...this.definition })
  }

  isRegistered(store: RootStore): boolean {
    return store.hasModule(this.name)
  }

  /** Members that a component can destructure: values become refs, operations stay bound to their object. */
  @Memoize()
  getMappers() {
    // Looked up when a mapper is called, not when the mappers are made. Asking for the mappers
    // therefore registers nothing, and mappers that are kept find the new store after a reset.
    const context = () => useStoreModule(() => this)
    return {
      mapState: <Name extends keyof State>(names: readonly Name[]) => toRefs(context().state, names),
      mapGetters: <Name extends keyof ModuleGetters>(names: readonly Name[]) => toRefs(context().getters, names),
      mapMutations: <Name extends keyof ModuleMutations>(names: readonly Name[]) => bind(context().mutations, names),
      mapActions: <Name extends keyof ModuleActions>(names: readonly Name[]) => bind(context().actions, names),
    }
  }

  /**
   * Only looks the name up: before `register` there is no context, and the cast hides the
   * `undefined`.
   */
  context(store: RootStore): ModuleContext<State, ModuleGetters, ModuleMutations, ModuleActions> {
    return store.getContext(this.name) as ModuleContext<State, ModuleGetters, ModuleMutations, ModuleActions>
  }
}

type Refs<Values, Name extends keyof Values> = { [Key in Name]: ComputedRef<Values[Key]> }

function toRefs<Values, Name extends keyof Values>(target: Values, names: readonly Name[]): Refs<Values, Name> {
  // The property is read inside the computed value, so the ref follows later changes; a plain copy
  // would stay at its first value. Without a setter the refs are read-only.
  return Object.fromEntries(names.map((name) => [name, computed(() => target[name])])) as Refs<Values, Name>
}

function bind<Operations, Name extends keyof Operations>(
  target: Operations,
  names: readonly Name[],
): Pick<Operations, Name> {
  // A method that is destructured loses its `this`, through which mutations and actions reach the
  // state.
  const bound = names.map((name) => [name, (target[name] as (...args: unknown[]) => unknown).bind(target)])
  return Object.fromEntries(bound) as Pick<Operations, Name>
}

export function createStoreModule<
  State extends object,
  ModuleGetters extends Getters<State>,
  ModuleMutations extends Mutations<State>,
  ModuleActions extends Actions<State, ModuleGetters, ModuleMutations>,
>(
  definition: ModuleDefinition<State, ModuleGetters, ModuleMutations, ModuleActions>,
  name: string,
): NamedStoreModule<State, ModuleGetters, ModuleMutations, ModuleActions> {
  return new NamedStoreModule(definition, name)
}

/** The first use registers the module, from when on it lives and refreshes itself as long as the application. */
export function useStoreModule<Context>(factory: () => StoreModule<Context>): Context {
  const store = getRootStore()
  const module = factory()
  module.register(store)
  return module.context(store)
}
