import { onBeforeMount, shallowRef } from 'vue'

/** Loads what a screen needs before it is drawn. A failure passes on, and leaves the screen free to offer another try. */
export function useOpening(load: () => Promise<void>) {
  const isLoading = shallowRef(true)
  const hasFailed = shallowRef(false)

  async function withLoader(work: () => Promise<void>): Promise<void> {
    isLoading.value = true
    try {
      await work()
    } finally {
      isLoading.value = false
    }
  }

  const open = () =>
    withLoader(async () => {
      hasFailed.value = false
      try {
        await load()
      } catch (error) {
        hasFailed.value = true
        throw error
      }
    })
  onBeforeMount(open)

  return { isLoading, hasFailed, open, withLoader }
}
