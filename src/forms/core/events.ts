export const InputEventName = Object.freeze({
  INPUT: 'input',
  CHANGE: 'change',
  FOCUS: 'focus',
  BLUR: 'blur',
  SUBMIT: 'submit',
})
export type InputEventName = (typeof InputEventName)[keyof typeof InputEventName]

/** Events of the native field that raw inputs listen to besides. */
export const InputDomEventName = Object.freeze({
  MOUSEDOWN: 'mousedown',
  KEYDOWN: 'keydown',
  MOUSEOVER: 'mouseover',
  MOUSELEAVE: 'mouseleave',
  PASTE: 'paste',
})
export type InputDomEventName = (typeof InputDomEventName)[keyof typeof InputDomEventName]

export const InputCustomEventName = Object.freeze({
  /** A masked field has all its digits. */
  FILLED: 'filled',
  CLEAR: 'clear',
  ICON_PREFIX_CLICK: 'icon-prefix-click',
  ICON_SUFFIX_CLICK: 'icon-suffix-click',
})
export type InputCustomEventName = (typeof InputCustomEventName)[keyof typeof InputCustomEventName]

/** What inputs report: not always the native event, whose text may be a formatted one. */
export interface VInputInputEvent {
  target: { name: string; value: string }
}

export interface VInputFileEvent {
  target: { name: string; files?: ArrayLike<File> | null | undefined }
}

/** Each changed place of a list of files has an event of its own. */
export interface FileMultipleEvent {
  target: { name: string; files: ArrayLike<File | null>; selectedIndex: number }
}

/** What form widgets tell their form. */
export interface InputPayload {
  /** The path of the value in the form: "email", "phone/suffix", "files/2". */
  name: string
  value?: unknown
  /** The list that an indexed value belongs to. */
  fieldOriginalName?: string
}

export interface InputEmits {
  input: [event: VInputInputEvent]
  change: [event: VInputInputEvent]
  focus: [event: VInputInputEvent]
  blur: [event: VInputInputEvent]
}

export interface FileEmits {
  change: [event: VInputFileEvent]
  focus: [event: VInputFileEvent]
  blur: [event: VInputFileEvent]
}

export interface FileMultipleEmits {
  change: [event: FileMultipleEvent]
  focus: [event: FileMultipleEvent]
  blur: [event: FileMultipleEvent]
}

export interface FormWidgetEmits {
  input: [payload: InputPayload]
  change: [payload: InputPayload]
  focus: [payload: InputPayload]
  blur: [payload: InputPayload]
}

/** A file is chosen, not typed: there is no "input". */
export type FormFileWidgetEmits = Omit<FormWidgetEmits, 'input'>

type EmitWithoutInput<Payload> = ((event: 'change', payload: Payload) => void) &
  ((event: 'focus', payload: Payload) => void) &
  ((event: 'blur', payload: Payload) => void)
export type InputEmit<Payload> = ((event: 'input', payload: Payload) => void) & EmitWithoutInput<Payload>

export function toInputPayload({ target }: VInputInputEvent | Event): InputPayload {
  const { name, value } = target as VInputInputEvent['target']
  return { name, value }
}

/** For an input that holds one member of an object. */
export function toNestedInputPayload(event: VInputInputEvent | Event, parentName: string): InputPayload {
  const { name, value } = toInputPayload(event)
  return { name: `${parentName}/${name}`, value }
}

export function toFilePayload({ target }: VInputFileEvent): InputPayload {
  return { name: target.name, value: target.files?.[0] }
}

export function toIndexedFilePayload({ target }: FileMultipleEvent, withOriginalName = false): InputPayload {
  const { name, files, selectedIndex } = target
  return {
    name: `${name}/${selectedIndex}`,
    value: files[selectedIndex],
    ...(withOriginalName && { fieldOriginalName: name }),
  }
}

export function toCheckboxPayload({ target }: Event, name: string): InputPayload {
  return { name, value: (target as HTMLInputElement).checked }
}

/** Autofill may write "12/2025" or "122025" where the form wants "12/25". */
export function toCardExpirationPayload(event: VInputInputEvent | Event): InputPayload {
  const { name, value } = toInputPayload(event)
  const text = String(value)
  return { name, value: text.length > 5 ? `${text.slice(0, 2)}/${text.slice(-2)}` : text }
}

function createFileEmitters<Given, Payload>(emit: EmitWithoutInput<Payload>, toPayload: (event: Given) => Payload) {
  const emitChange = (event: Given) => emit(InputEventName.CHANGE, toPayload(event))
  const emitFocus = (event: Given) => emit(InputEventName.FOCUS, toPayload(event))
  const emitBlur = (event: Given) => emit(InputEventName.BLUR, toPayload(event))
  return { emitChange, emitFocus, emitBlur, listeners: { change: emitChange, focus: emitFocus, blur: emitBlur } }
}

/** One emitter for each event, and all of them as `listeners`, for `v-on`. */
function createEmitters<Given, Payload>(emit: InputEmit<Payload>, toPayload: (event: Given) => Payload) {
  const { listeners, ...emitters } = createFileEmitters(emit, toPayload)
  const emitInput = (event: Given) => emit(InputEventName.INPUT, toPayload(event))
  return { ...emitters, emitInput, listeners: { ...listeners, input: emitInput } }
}

/** Hands events on as they are. */
export function useInputEmitters<Payload>(emit: InputEmit<Payload>) {
  return createEmitters(emit, (event: Payload) => event)
}

export function useInputPayloadEmitters(emit: InputEmit<InputPayload>) {
  return createEmitters(emit, toInputPayload)
}

export function useNestedInputEmitters(emit: InputEmit<InputPayload>, parentName: string) {
  return createEmitters(emit, (event: VInputInputEvent | Event) => toNestedInputPayload(event, parentName))
}

export function useCheckboxEmitters(emit: InputEmit<InputPayload>, name: string) {
  return createEmitters(emit, (event: Event) => toCheckboxPayload(event, name))
}

export function useFileEmitters(emit: EmitWithoutInput<InputPayload>) {
  return createFileEmitters(emit, toFilePayload)
}

export function useIndexedFileEmitters(emit: EmitWithoutInput<InputPayload>) {
  return createFileEmitters(emit, (event: FileMultipleEvent) => toIndexedFilePayload(event, true))
}

export function useFilledEmitter(emit: (event: 'filled') => void) {
  return { emitFilled: () => emit(InputCustomEventName.FILLED) }
}
