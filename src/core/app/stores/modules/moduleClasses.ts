import type { RootStore } from './rootStore'

// The root store gives these fields to each object, after its constructor has run. `declare` keeps them off the classes:
// a field would hide what was given.

export class Getters<State extends object> {
  declare protected readonly state: Readonly<State>
  declare protected readonly getters: this

  $init(_store: RootStore): void {}
}

/** The only place that changes the module's state. */
export class Mutations<State extends object> {
  declare protected readonly state: State
}

export class Actions<
  State extends object,
  ModuleGetters extends Getters<State>,
  ModuleMutations extends Mutations<State>,
> {
  declare protected readonly state: Readonly<State>
  declare protected readonly getters: ModuleGetters
  declare protected readonly mutations: ModuleMutations
  declare protected readonly actions: this
  declare protected readonly module: { readonly name: string }

  $init(_store: RootStore): void {}
}
