import { useAwaitCondition } from '@/core/utils/dom'
import { computed } from 'vue'

/**
 * Waits until a value of a store meets a condition; make it in the module's `$init`. It can be awaited, so an async
 * function that returns one waits for it.
 */
export class StoreConditionWatcher<Value> {
  private readonly awaitCondition: (callback?: (value: Value) => void) => Promise<Value>

  /** Asked at once, the condition gets the present value as the previous one too: nothing has changed. */
  constructor(select: () => Value, condition: (value: Value, previous: Value | undefined) => boolean) {
    this.awaitCondition = useAwaitCondition({ value: computed(select), condition }).awaitCondition
  }

  // oxlint-disable-next-line unicorn/no-thenable -- being awaited is what it is for
  then(callback?: (value: Value) => void): Promise<Value> {
    return this.awaitCondition(callback)
  }
}
