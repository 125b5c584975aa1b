import { getCustomerVerifyData } from '@/api'
import { getApiClient } from '@/api/client'
import { convertToBaseError } from '@/core/errors'
import { isNil, isRecord, isString } from '@/core/guards'
import { logger } from '@/core/logging'
import { useCustomerMemory, useSessionEnd } from '@/customer/session'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { FETCH_ERROR, uploadDocument, type DocumentUploadResponse } from './uploadDocument'
import { readSizeLimits, type DocVerifyData } from './uploadRules'

export interface DocumentsToUpload {
  files: readonly File[]
  reason: string
  comment: string
}

const defaultMaxFilesNumber = 3

const isReason = (entry: unknown) => isRecord(entry) && !isNil(entry['id'])

/** What the server accepts as documents, and their upload. The files themselves stay with the form. */
export const useUploadDocumentsStore = defineStore('upload-documents', () => {
  const rememberCustomer = useCustomerMemory()
  const verifyData = shallowRef<DocVerifyData>()
  useSessionEnd(() => (verifyData.value = undefined))

  // An unreadable entry costs only itself: customers must be able to send their documents.
  const verifyReasons = computed(() => verifyData.value?.documentReasons?.filter(isReason) ?? [])
  const supportedFormats = computed(() => verifyData.value?.supportedFormats?.filter(isString) ?? [])
  const maxFilesNumber = computed(() => verifyData.value?.maxFilesNumber || defaultMaxFilesNumber)
  const maxFileSizeByExtension = computed(() =>
    readSizeLimits(supportedFormats.value, verifyData.value?.maxExtensionSize ?? ''),
  )

  async function fetchVerifyData(): Promise<void> {
    const isSameCustomer = rememberCustomer()
    const answer = await getCustomerVerifyData(getApiClient(), (data) => data.queries.customer.getDocVerifyData)
    if (answer.verifyData?.documentReasons && isSameCustomer()) verifyData.value = answer.verifyData
  }

  /** One answer for each file. Nothing when the session has ended: the files that wait are not the next customer's. */
  async function uploadDocuments({ files, reason, comment }: DocumentsToUpload) {
    const isSameCustomer = rememberCustomer()
    const answers: DocumentUploadResponse[] = []
    for (const file of files) {
      answers.push(await uploadDocument(file, reason, comment).catch(toFailedAnswer))
      if (!isSameCustomer()) return undefined
    }
    return answers
  }

  return { verifyReasons, supportedFormats, maxFilesNumber, maxFileSizeByExtension, fetchVerifyData, uploadDocuments }
})

function toFailedAnswer(failure: unknown): DocumentUploadResponse {
  const { code, message } = convertToBaseError(failure)
  // The code alone: the server's message may name the file.
  logger.error(`A document could not be uploaded: ${code.toString()}`)
  return { result: 'FAIL', errorStatus: FETCH_ERROR, msg: message }
}
