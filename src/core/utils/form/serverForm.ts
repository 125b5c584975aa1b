/** A form as the server describes it: the shared shape of its registration, completion and payment forms. */
export interface ServerUiFormSchema {
  /** The ids of the fields as they are shown. */
  readonly order: readonly string[]
  readonly fields: readonly ServerFormField[]
}

export interface ServerFormField {
  readonly id: string
  readonly widget: string
  readonly title?: string | null | undefined
  /** A string, or an object with prefix and suffix for a phone. */
  readonly defaultValue?: unknown
  readonly disabled?: boolean | null | undefined
  readonly hidden?: boolean | null | undefined
  readonly hintMessage?: string | null | undefined
  readonly type?: string | null | undefined
  readonly isFrontOnly?: boolean | null | undefined
  /** What is wrong with the value that was sent. */
  readonly error?: string | null | undefined
  readonly labels?: KeyValuePairs
  readonly options?: KeyValuePairs
}

export type KeyValuePairs =
  | readonly { readonly key: string; readonly value?: string | null | undefined }[]
  | null
  | undefined

export const PHONE_FIELD_ID = 'PHONE_INPUT'
