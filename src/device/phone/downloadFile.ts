import { logger } from '@/core/logging'
import { getPhonePlugins } from '@/device/plugins'
import { fileNameOf } from './namedFile'

export interface DownloadOptions {
  url: string
  /** Title of the progress dialog. */
  loaderTitle: string
  /** Text of the dialog; the file's name by default. */
  message?: string
  /** Path on the phone's external storage. */
  target?: string
  onSuccess?(fileAddress: string): void
  onError?(reason: unknown): void
}

/** Starts a download under the phone's progress dialog and returns at once. */
export function downloadFile({ url, loaderTitle, message, target, onSuccess, onError }: DownloadOptions): void {
  const { files, progressDialog } = getPhonePlugins()
  const name = fileNameOf(url)
  const isLight = document.documentElement.classList.contains('app__theme--light')

  const download = async () => {
    try {
      progressDialog?.open({
        theme: isLight ? 'light' : 'dark',
        style: 'horizontal',
        title: loaderTitle,
        message: message ?? name,
      })
      if (!files) throw new Error('The phone offers no downloads.')
      return await files.download({
        url,
        target: target ?? `Download/${name}`,
        onProgress(loaded, total) {
          if (total) progressDialog?.setPercent(Math.min(100, Math.floor((loaded / total) * 100)))
        },
      })
    } finally {
      progressDialog?.close()
    }
  }
  download().then(onSuccess, (reason: unknown) => {
    logger.error('[FileReader]: Failed to download', reason)
    onError?.(reason)
  })
}
