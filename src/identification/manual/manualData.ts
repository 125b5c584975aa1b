import type { ManualCustomerData } from '@/api'
import { isOptionalString } from '@/core/guards'
import type { FormValues } from '@/forms/engine/schema'

export enum ManualInputField {
  INN = 'inn',
  BIRTH_DATE = 'birthDate',
  LAST_NAME = 'lastName',
  FIRST_NAME = 'firstName',
  MIDDLE_NAME = 'middleName',
  DOCUMENT_NUMBER = 'docNr',
}

/** What the server asks for beyond names and passport number. */
export enum ManualInputAdditionalField {
  BIRTH_DATE = 'birth-date',
  INN = 'inn',
}

export enum ManualInputModalPreset {
  NONE = 'none',
  /** The data is not enough yet. */
  CONFIRM = 'confirm',
  /** Nobody is known by this data. */
  ERROR = 'error',
}

export type ManualData = Record<`${ManualInputField}`, string>

export function getAdditionalFields(record: ManualCustomerData | null): ManualInputAdditionalField[] {
  const { BIRTH_DATE, INN } = ManualInputAdditionalField
  if (record?.status === 'UPDATED') return [BIRTH_DATE, INN]
  return record?.status === 'INIT' || record?.status === 'DRAFT_INIT' ? [BIRTH_DATE] : []
}

// Forms write "1990-01-31" and the server "31.01.1990". An unfinished date is none.
const toServerDate = (date: string) => (/^\d{4}-\d\d-\d\d$/.test(date) ? date.split('-').reverse().join('.') : '')
const toFormDate = (date: string) => (/^\d\d\.\d\d\.\d{4}$/.test(date) ? date.split('.').reverse().join('-') : '')

function fill(valueOf: (field: keyof ManualData) => string | null | undefined): ManualData {
  return {
    inn: valueOf('inn') ?? '',
    birthDate: valueOf('birthDate') ?? '',
    lastName: valueOf('lastName') ?? '',
    firstName: valueOf('firstName') ?? '',
    middleName: valueOf('middleName') ?? '',
    docNr: valueOf('docNr') ?? '',
  }
}

/** The server's record as a form shows it. */
export function toFormData(record: ManualCustomerData | ManualData | null): ManualData {
  const data = fill((field) => record?.[field])
  return { ...data, birthDate: toFormDate(data.birthDate) }
}

/** A form's data as the server takes it, with an empty string for all that is missing. */
export function toRequestData(formData: FormValues): ManualData {
  const data = fill((field) => {
    const value = formData[field]
    // The keyboard's suggestions end with a blank. Whoever has no patronymic may have typed one alone.
    if (isOptionalString(value)) return value?.trim() || value
    throw new Error(`Unexpected formData type: ${typeof value}`)
  })
  return { ...data, birthDate: toServerDate(data.birthDate) }
}
