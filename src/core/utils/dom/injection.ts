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
