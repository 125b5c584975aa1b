import { isObject } from '@/core/guards'
import { logger } from '@/core/logging'
import { getPhonePlugins, reasonText } from '@/device/plugins'
import { fileNameOf, toNamedFile } from './namedFile'

/** The customer has forbidden the application the camera: the phone will not ask again, so somebody must tell them. */
export const isCameraRefused = (reason: unknown): boolean => (isObject(reason) ? reason['code'] : reason) === 20

/**
 * One picture of the camera, or nothing. A picture that was taken but can't be read gives the failure in its place:
 * the customer is then told, and not left with a photo that went nowhere. Rejects when the camera is refused.
 */
export async function getPhotoFile(): Promise<unknown> {
  const { camera, files } = getPhonePlugins()
  let address: string
  try {
    if (!camera) throw new Error('The phone offers no camera.')
    address = await camera.getPicture({ quality: 50, format: 'jpeg', pictureOnly: true, correctOrientation: true })
  } catch (error) {
    if (isCameraRefused(error)) throw error
    const reason = reasonText(error)
    if (reason === 'No Image Selected') logger.warn(`[Camera]: ${reason}`)
    else logger.warn('[Camera]: failed to get photo', error)
    return undefined
  }
  try {
    if (!files) throw new Error('The phone offers no files.')
    return toNamedFile(await files.read(address), fileNameOf(address), 'image/jpeg')
  } catch (failure) {
    return failure
  }
}
