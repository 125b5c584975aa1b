const testKey = '__TEST_KEY__'

/**
 * A storage that throws may only be full for the moment, so that answer is not remembered; every other answer is.
 * `findStorage` gives nothing where the platform has no local storage, and may throw where it is switched off.
 */
export function createStorageTest(findStorage: () => Storage | null | undefined): () => boolean {
  let remembered: boolean | undefined

  return () => {
    if (remembered !== undefined) return remembered
    let storage: Storage | null | undefined
    try {
      storage = findStorage()
      if (!storage) return (remembered = false)
      storage.setItem(testKey, '1')
      return (remembered = storage.getItem(testKey) === '1')
    } catch {
      return false
    } finally {
      try {
        storage?.removeItem(testKey)
      } catch {
        // The answer stands without it.
      }
    }
  }
}

export const isLocalStorageAvailable = createStorageTest(() => globalThis.localStorage)
