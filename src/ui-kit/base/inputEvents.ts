type InputEmit<Payload> = ((event: 'input', payload: Payload) => void) &
  ((event: 'change', payload: Payload) => void) &
  ((event: 'focus', payload: Payload) => void) &
  ((event: 'blur', payload: Payload) => void)

export interface InputPayload {
  name: string
  value: string
}

/** Hands the native events of an input on as they are. */
export function useNativeInputHandlers(emit: InputEmit<Event>) {
  return {
    onInput: (event: Event) => emit('input', event),
    onChange: (event: Event) => emit('change', event),
    onFocus: (event: Event) => emit('focus', event),
    onBlur: (event: Event) => emit('blur', event),
  }
}

/** Hands on the name and value of an input, and nothing else of the event. */
export function useInputPayloadEmitters(emit: InputEmit<InputPayload>) {
  const payload = ({ target }: Event): InputPayload => {
    const { name, value } = target as HTMLInputElement
    return { name, value }
  }
  return {
    emitInput: (event: Event) => emit('input', payload(event)),
    emitChange: (event: Event) => emit('change', payload(event)),
    emitFocus: (event: Event) => emit('focus', payload(event)),
    emitBlur: (event: Event) => emit('blur', payload(event)),
  }
}
