import { deleteDocuments, IdentDocumentType, submitDocuments as sendDocuments } from '@/api'
import { getApi2Url, getApiClient } from '@/api/client'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { isFile, noop } from '@/core/async'
import { AppError } from '@/core/errors'
import { logger } from '@/core/logging'
import { useCustomerMemory, useSessionEnd } from '@/customer/session'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { PassportStatus } from '../state/enums'
import { useIdentificationStateStore } from '../state/identificationState.store'
import { rememberApplication } from '../state/rememberApplication'
import { PassportUploadStatus as Status } from '../steps/enums'
import { initIdentificationApplication } from '../steps/initIdentificationApplication'
import { uploadIdentificationDocument, type UploadAnswer } from './uploadIdentificationDocument'

const documentType = IdentDocumentType.PASSPORT
const defaultMaxMegabytes = 10

/** The photo of the passport. The server holds it; nothing of it is kept here. */
export const useIdentificationUploadPassportStore = defineStore('identification-upload-passport', () => {
  const identification = useIdentificationStateStore()
  const rememberCustomer = useCustomerMemory()

  /** What the screen knows better than the held state. */
  const localFormStatus = shallowRef<Status | null>(null)
  /** When the last photo went up: the server may keep a new one under the old address. */
  const uploadedAt = shallowRef(0)
  let runningUpload: AbortController | undefined
  let queue: Promise<unknown> = Promise.resolve()

  const passport = computed(() => identification.identificationState?.form?.passport)
  const passportPhoto = computed(() => (passport.value?.src ? getApi2Url() + passport.value.src : ''))
  const passportPhotoMaxFilesize = computed(
    () =>
      useSiteConfigStore().identificationBlock?.maxFilesizes?.find((entry) => entry.documentType === documentType)
        ?.filesize ?? defaultMaxMegabytes,
  )
  const formStatus = computed(
    () =>
      localFormStatus.value ??
      (passport.value?.status === PassportStatus.UPLOADED ? Status.UPLOADED : Status.NOT_SUBMITTED),
  )
  const canSelectAnotherIdentificationMethod = computed(
    () =>
      !identification.isIdentificationRejected &&
      (formStatus.value === Status.NOT_SUBMITTED || formStatus.value === Status.CANCELING),
  )

  useSessionEnd(() => {
    abortSubmitIdentificationPassportPhoto()
    localFormStatus.value = null
    queue = Promise.resolve()
  })

  const reloadState = () => identification.initState({ force: true })

  /** One write after the other, so that the deletion of a cancelled photo cannot strike the next one. */
  function inTurn<Result>(write: (isSameCustomer: () => boolean) => Promise<Result>): Promise<Result | undefined> {
    const isSameCustomer = rememberCustomer()
    const turn = queue.then(() => (isSameCustomer() ? write(isSameCustomer) : undefined))
    queue = turn.catch(noop)
    return turn
  }

  async function removePhoto(): Promise<void> {
    await deleteDocuments(getApiClient(), (data) => data.mutations.identification.deleteDoc, { options: documentType })
    // The photo is gone whether or not this works; the next refresh would tell as well.
    await reloadState().catch(noop)
  }

  /** Gives nothing for an upload that was cancelled, once all that may have arrived of it is deleted. */
  async function submitIdentificationPassportPhoto(file: unknown): Promise<UploadAnswer | undefined> {
    if (!isFile(file)) {
      logger.error(`[PassportPhotoStepActions]: Unexpected file type: ${typeof file}`)
      throw new AppError({ message: 'Unexpected file type' })
    }
    abortSubmitIdentificationPassportPhoto()
    const abortController = (runningUpload = new AbortController())
    const isCancelled = () => abortController.signal.aborted

    return inTurn(async (isSameCustomer) => {
      if (isCancelled()) return undefined
      try {
        const answer = await uploadIdentificationDocument({ file, documentType, abortController })
        uploadedAt.value = Date.now()
        if (!isCancelled()) await reloadState()
        if (!isCancelled()) return answer
      } catch (error) {
        if (!isCancelled()) throw error
      } finally {
        if (runningUpload === abortController) runningUpload = undefined
      }
      if (isSameCustomer()) await removePhoto().catch(noop)
      return undefined
    })
  }

  function abortSubmitIdentificationPassportPhoto(): void {
    runningUpload?.abort()
    runningUpload = undefined
  }

  const deletePassportPhoto = () => inTurn(removePhoto)

  /** Hands the photo over for checking; the state that follows takes the page to its next step. */
  const submitDocuments = () =>
    inTurn(async (isSameCustomer) => {
      const hasGoneThrough = rememberApplication()
      try {
        await sendDocuments(getApiClient(), (data) => data.mutations.identification.submit)
      } catch (error) {
        if (!isSameCustomer() || !(await hasGoneThrough())) throw error
      }
      if (isSameCustomer()) await initIdentificationApplication()
      if (isSameCustomer()) await reloadState()
    })

  function setPassportPhotoStatus(status: Status | null): void {
    localFormStatus.value = status
  }

  return {
    localFormStatus,
    uploadedAt,
    formStatus,
    passportPhoto,
    passportPhotoMaxFilesize,
    canSelectAnotherIdentificationMethod,
    submitIdentificationPassportPhoto,
    abortSubmitIdentificationPassportPhoto,
    deletePassportPhoto,
    submitDocuments,
    setPassportPhotoStatus,
  }
})
