import { inject } from 'vue'

/** Stands in for an operation that no ancestor provides: the first call says what is missing. */
export function actionNotProvided(name: string): () => never {
  return () => {
    throw new Error(`"${name}" action is not provided`)
  }
}

/** The default for `inject(name, injectDefaultAction(name), true)`. */
export function injectDefaultAction(name: string): () => () => never {
  return () => actionNotProvided(name)
}

/** The operation that an ancestor provides under the name. Without one, it is the call that fails, not the set-up. */
export function injectAction<Action extends (...details: never[]) => unknown>(name: string): Action {
  return inject(name, injectDefaultAction(name), true) as unknown as Action
}
