/*
 * Sends one document of the customer to the server and reads what became of it. uploadDocument
 * posts the file with its reason and comment and accepts only a reply of the expected shape.
 * readUploadResponse turns that reply into a success or into a failure with a text to show, and
 * isRefusal then separates failures tied to the file from those where another try may help.
 */
import { getBaseRestClient } from '@/api/client'
import { isObject, isString } from '@/core/guards'

export interface DocumentUploadResponse {
  result: string
  uploadResult?: string | null | undefined
  errorStatus?: string | null | undefined
  /** For the customer. */
  msg?: string | null | undefined
}

export type UploadFileResult = { isOk: true; status: string } | { isOk: false; status: string; errorMessage: string }

/** The request failed, or the server did not say what became of the file. */
export const FETCH_ERROR = 'FETCH_ERROR'
export const FILE_EXISTS = 'FILE_EXISTS'

/** The server has failed, not the file, and the customer reads "Try again". */
const passingStatuses = ['ERROR', 'TERMINATE']
const errorStatuses = new Set([
  ...passingStatuses,
  'SIZE_LIMIT',
  'MAX_FILES_LIMIT',
  'INVALID_FORMAT',
  'INVALID_FORMAT_SIMPLEID',
  'FILES_LIMIT_AT_ONCE',
])

/** The same file would be refused again. */
export const isRefusal = ({ isOk, status }: UploadFileResult): boolean =>
  !isOk && status !== FETCH_ERROR && !passingStatuses.includes(status)

/**
 * A missing or null optional field passes, because `?? ''` makes it a string; a number, as in msg:
 * 5, makes the whole reply invalid.
 */
const isUploadResponse = (answer: unknown): answer is DocumentUploadResponse =>
  isObject(answer) &&
  isString(answer['result']) &&
  ['uploadResult', 'errorStatus', 'msg'].every((name) => isString(answer[name] ?? ''))

export function uploadDocument(file: File, reason: string, comment: string): Promise<DocumentUploadResponse> {
  const data = new FormData()
  data.append('file', file, file.name)
  data.append('reason', reason)
  data.append('comment', comment)
  return getBaseRestClient().request({
    id: 'account/upload-doc',
    endpoint: '/account/upload/doc',
    method: 'POST',
    data,
    guard: isUploadResponse,
    silent: true,
  })
}

export function readUploadResponse(
  { result, uploadResult, msg }: DocumentUploadResponse,
  translate: (key: string) => string,
): UploadFileResult {
  // uploadResult counts only under an outer OK, in any letter case: 'ok' with SIZE_LIMIT gives
  // SIZE_LIMIT, while FAIL, or OK with an empty uploadResult, gives FETCH_ERROR.
  const status = (result.toUpperCase() === 'OK' && uploadResult) || FETCH_ERROR
  if (status === 'OK' || status === FILE_EXISTS) return { isOk: true, status }
  // Only the listed statuses become part of a translation key; otherwise the reply's own msg is
  // shown, or the general text when msg is missing or empty.
  const errorMessage = errorStatuses.has(status)
    ? translate(`DUV2_UPLOAD_FILE_ERROR_${status}`)
    : msg || translate('DUV2_TECHNICAL_ERROR')
  return { isOk: false, status, errorMessage }
}
