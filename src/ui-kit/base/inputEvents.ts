import { nextTick, type ShallowRef } from 'vue'

interface NativeInputEmit {
  (event: 'input', native: Event): void
  (event: 'change', native: Event): void
  (event: 'focus', native: Event): void
  (event: 'blur', native: Event): void
}

/** Hands the native events of an input on as they are. */
export function useNativeInputHandlers(emit: NativeInputEmit) {
  return {
    onInput: (event: Event) => emit('input', event),
    onChange: (event: Event) => emit('change', event),
    onFocus: (event: Event) => emit('focus', event),
    onBlur: (event: Event) => emit('blur', event),
  }
}

/** The browser has changed the box by itself; an owner that leaves its state alone draws nothing anew. */
export async function showOwnersState(
  input: Readonly<ShallowRef<HTMLInputElement | null>>,
  getState: () => boolean | undefined,
): Promise<void> {
  await nextTick()
  if (input.value) input.value.checked = Boolean(getState())
}
