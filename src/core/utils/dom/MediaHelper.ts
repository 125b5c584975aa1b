import { appEnvironment } from '@/core/env'

export enum MediaPermission {
  ASK,
  ALLOWED,
  DENIED,
}

/** Missing on pages that did not come over https. */
const getDevices = () => navigator.mediaDevices as MediaDevices | undefined

/** The camera of one screen. */
export class MediaHelper {
  private stream: Promise<MediaStream> | undefined

  /** Asks for the camera once, however often it is called. A refusal fails with the browser's error. */
  async getStream(): Promise<MediaStream> {
    const stream = (this.stream ??= navigator.mediaDevices.getUserMedia({ video: true, audio: false }))
    try {
      return await stream
    } catch (error) {
      if (this.stream === stream) this.stream = undefined
      throw error
    }
  }

  /** Also ends a stream that the customer has yet to allow: the camera must not stay on behind a closed screen. */
  stopStream(): void {
    this.stream?.then(
      (stream) => stream.getTracks().forEach((track) => track.stop()),
      () => undefined,
    )
    this.stream = undefined
  }

  static async hasCamera(): Promise<boolean> {
    const devices = (await getDevices()?.enumerateDevices?.()) ?? []
    return devices.some(({ kind }) => kind === 'videoinput')
  }

  static isSupportedByBrowser(): boolean {
    return getDevices() !== undefined && 'MediaRecorder' in window
  }

  static async isSupported(): Promise<boolean> {
    return MediaHelper.isSupportedByBrowser() && MediaHelper.hasCamera()
  }

  static async playSound(fileName: string): Promise<void> {
    try {
      await new Audio(`${appEnvironment.ENV_ORIGIN ?? ''}/sounds/${fileName}`).play()
    } catch {
      // Browsers refuse sounds before the first tap; a missed sound is no fault worth a word.
    }
  }
}
