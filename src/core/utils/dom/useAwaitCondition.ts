import { watch, type Ref } from 'vue'

export interface AwaitConditionOptions<T> {
  value: Readonly<Ref<T>>
  condition: (value: T, previous: T | undefined) => boolean
}

/**
 * Lets callers wait until a value meets a condition. Their callbacks run within the very change that meets it, so a
 * value that holds for a moment only is seen as well.
 */
export function useAwaitCondition<T>({ value, condition }: AwaitConditionOptions<T>) {
  let waiting: ((met: T) => void)[] = []

  watch(
    value,
    (now, previous) => {
      if (!condition(now, previous)) return
      const callers = waiting
      waiting = []
      for (const resume of callers) resume(now)
    },
    { flush: 'sync', immediate: true },
  )

  function awaitCondition(callback?: (met: T) => void): Promise<T> {
    return new Promise((resolve, reject) => {
      const resume = (met: T) => {
        // A callback that fails is its own caller's matter; the others behind it still have to be told.
        try {
          callback?.(met)
          resolve(met)
        } catch (error) {
          reject(error)
        }
      }
      if (condition(value.value, value.value)) resume(value.value)
      else waiting.push(resume)
    })
  }

  return { awaitCondition }
}
