import { nextTick } from 'vue'

/** Presses keys of a hardware keyboard, one after the other. */
export async function typeKeys(keys: Iterable<string>): Promise<void> {
  for (const key of keys) {
    window.dispatchEvent(new KeyboardEvent('keydown', { key }))
    window.dispatchEvent(new KeyboardEvent('keyup', { key }))
    await nextTick()
  }
}
