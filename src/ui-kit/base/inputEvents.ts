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
