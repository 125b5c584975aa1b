import { computed, shallowRef, type Ref } from 'vue'
import { isUnknownEventIdError } from '../wire/statistics'

/**
 * An answer of the statistics service, which counts only while its event is the expected one: the event page goes from
 * event to event with the same store, and must never show the figures of the one before.
 */
export function useEventAnswer<Answer>(expectedId: Readonly<Ref<number | null>>) {
  const held = shallowRef<{ eventId: number | null; answer: Answer | null }>()
  const failedId = shallowRef<number>()
  let lastAsked = 0
  let lastTaken = 0

  function set(answer: Answer | null): void {
    held.value = { eventId: expectedId.value, answer }
    failedId.value = undefined
  }

  function clear(): void {
    set(null)
    lastTaken = lastAsked
  }

  /** `ifUnknown` is held when the server has no statistics for the event. */
  async function load(request: (eventId: number) => Promise<Answer | null>, ifUnknown: Answer | null): Promise<void> {
    const eventId = expectedId.value
    if (eventId === null) return
    const turn = ++lastAsked
    const isWanted = () => turn > lastTaken && eventId === expectedId.value

    let answer = ifUnknown
    try {
      answer = await request(eventId)
    } catch (error) {
      if (!isUnknownEventIdError(error) && isWanted()) {
        failedId.value = eventId
        throw error
      }
    }
    if (!isWanted()) return
    lastTaken = turn
    set(answer)
  }

  return {
    answer: computed(() => (held.value?.eventId === expectedId.value ? held.value.answer : null)),
    hasFailed: computed(() => failedId.value === expectedId.value),
    set,
    clear,
    load,
  }
}
