import { onBeforeUnmount, onMounted } from 'vue'
import { getSlipKeyboardAction, type SlipKeyboardInput } from '../../rules/stakeText'

function takesText(target: EventTarget | null): boolean {
  if (target instanceof HTMLInputElement) return !target.readOnly && !['checkbox', 'radio'].includes(target.type)
  return target instanceof HTMLElement && (target.isContentEditable || target.matches('textarea, select'))
}

/** Reports the keys of a physical keyboard that can edit a stake. Shortcuts and what is typed into a field are not. */
export function useHardwareKeys(onInput: (input: SlipKeyboardInput) => void): void {
  function hear({ key, target, ctrlKey, metaKey, altKey }: KeyboardEvent) {
    // Autofill sends key events without a key.
    if (!key || ctrlKey || metaKey || altKey || takesText(target)) return
    const input = getSlipKeyboardAction(key)
    if (input) onInput(input)
  }

  onMounted(() => document.addEventListener('keydown', hear))
  onBeforeUnmount(() => document.removeEventListener('keydown', hear))
}
