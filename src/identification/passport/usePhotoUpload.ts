import { ApiTechnicalError, isTransportError } from '@/api/client'
import { useI18n } from '@/core/app/i18n'
import { isFile } from '@/core/async'
import { convertToBaseError } from '@/core/errors'
import { logger } from '@/core/logging'
import { FileUtils, useIsStanding } from '@/core/utils/dom'
import { getFile, getPhotoFile, isCameraRefused } from '@/device/phone'
import { getImageAcceptValue } from '@/forms/core/values/file'
import { computed, onBeforeUnmount, shallowRef } from 'vue'
import { PassportUploadStatus as Status } from '../steps/enums'
import { useIdentificationUploadPassportStore } from './identificationUploadPassport.store'

const megabyte = 1_048_576
const graceBytes = 128

/** Gets a photo from the camera or the phone's files, and uploads it. Leaving the screen cancels that. */
export function usePhotoUpload() {
  const { $t } = useI18n()
  const store = useIdentificationUploadPassportStore()

  const uploadPhotoError = shallowRef('')
  const resultFileName = shallowRef('')
  /** A photo that could not be sent need not be taken again. It lives no longer than the screen. */
  const unsentPhoto = shallowRef<unknown>()
  const isStanding = useIsStanding()

  const passportPhotoName = computed(() => FileUtils.fileNameFromSrc(resultFileName.value || store.passportPhoto))

  onBeforeUnmount(() => {
    store.abortSubmitIdentificationPassportPhoto()
    store.setPassportPhotoStatus(null)
  })

  async function upload(photo: unknown): Promise<void> {
    // The camera stays open for as long as the customer likes, and the step may have changed under it.
    if (!isStanding() || store.formStatus !== Status.NOT_SUBMITTED) return
    const isTooLarge = isFile(photo) && photo.size > store.passportPhotoMaxFilesize * megabyte + graceBytes
    uploadPhotoError.value = isTooLarge ? $t('SIMPLEID_UPLOAD_SIZE_LIMIT') : ''
    unsentPhoto.value = undefined
    if (isTooLarge) return

    store.setPassportPhotoStatus(Status.LOADING)
    const answer = await store.submitIdentificationPassportPhoto(photo).catch((error: unknown) => {
      uploadPhotoError.value = convertToBaseError(error).message
      // What the server has refused it would refuse again.
      if (isTransportError(error) || error instanceof ApiTechnicalError) unsentPhoto.value = photo
      return undefined
    })
    resultFileName.value = answer?.resultFileName ?? ''
    if (isStanding()) store.setPassportPhotoStatus(answer ? Status.UPLOADED : Status.NOT_SUBMITTED)
  }

  async function onTakePhoto(): Promise<void> {
    try {
      const photo = await getPhotoFile()
      if (photo) await upload(photo)
      else logger.info('File empty')
    } catch (error) {
      uploadPhotoError.value = isCameraRefused(error)
        ? $t('DUV2_MOBILE_NO_ACCESS_TO_CAMERA')
        : $t('JS_DOC_DOWNLOAD_FAIL')
    }
  }

  async function loadPhoto(): Promise<void> {
    try {
      const file = await getFile(getImageAcceptValue())
      if (file) await upload(file)
    } catch (error) {
      uploadPhotoError.value = $t('JS_DOC_DOWNLOAD_FAIL')
      logger.error(error)
    }
  }

  const sendAgain = () => upload(unsentPhoto.value)

  function onAbort(): void {
    store.setPassportPhotoStatus(Status.CANCELING)
    store.abortSubmitIdentificationPassportPhoto()
  }

  return {
    uploadPhotoError,
    passportPhotoName,
    canSendAgain: computed(() => unsentPhoto.value !== undefined),
    upload,
    sendAgain,
    onTakePhoto,
    loadPhoto,
    onAbort,
  }
}
