/*
 * Sends one document as form data and resolves to the server's answer, which has to match the
 * expected shape.
 */
import type { IdentDocumentType } from '@/api'
import { getBaseRestClient } from '@/api/client'
import { isObject, isString } from '@/core/guards'

export interface UploadAnswer {
  result: string
  fileName: string
  resultFileName: string
}

interface Upload {
  file: File
  documentType: IdentDocumentType
  abortController: AbortController
}

/**
 * Only the types are checked: a result of whatever text passes, so judging it is left to the
 * caller.
 */
const isUploadAnswer = (answer: unknown): answer is UploadAnswer =>
  isObject(answer) && ['result', 'fileName', 'resultFileName'].every((name) => isString(answer[name]))

export function uploadIdentificationDocument({ file, documentType, abortController }: Upload): Promise<UploadAnswer> {
  const data = new FormData()
  data.append('file', file, file.name)
  data.append('docType', documentType)
  // The controller comes from the caller, which can abort the request through it.
  return getBaseRestClient().request({
    endpoint: '/identification/upload/doc',
    method: 'POST',
    data,
    guard: isUploadAnswer,
    requestTimeout: 60_000,
    abortController,
  })
}
