import { logger } from '@/core/logging'

/** Makes the web view ask for camera and microphone, which a frame cannot always do itself. Never fails. */
export async function askForCamera(): Promise<void> {
  // Pages from an insecure origin have none.
  const mediaDevices = navigator.mediaDevices as Partial<MediaDevices> | undefined
  if (!mediaDevices?.getUserMedia) return logger.warn('getUserMedia not supported in this browser')
  try {
    const devices = await navigator.mediaDevices.enumerateDevices()
    if (devices.some(({ kind }) => kind === 'audioinput')) return
    const stream = await mediaDevices.getUserMedia({ audio: true, video: { width: 1280, height: 720 } })
    // The camera would stay on otherwise.
    for (const track of stream.getTracks()) track.stop()
  } catch (error) {
    logger.error('Error on get permission for video verification', error)
  }
}
