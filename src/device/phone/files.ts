import { logger } from '@/core/logging'
import { getPhonePlugins } from '@/device/plugins'
import { toNamedFile } from './namedFile'

/** A file that the customer picks; null when there is none, whatever the cause. */
export async function getFile(accept?: string): Promise<File | null> {
  try {
    const { files } = getPhonePlugins()
    if (!files) throw new Error('The phone offers no files.')
    const chosen = await files.choose(accept)
    return chosen && toNamedFile(await files.read(chosen.uri), chosen.name, chosen.mediaType)
  } catch (error) {
    logger.warn('Failed to receive file', error)
    return null
  }
}

/** As an input element holds it. */
export async function getFileList(): Promise<FileList | null> {
  const file = await getFile()
  if (!file) return null
  const transfer = new DataTransfer()
  transfer.items.add(file)
  return transfer.files
}
