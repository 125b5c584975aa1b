import { shallowReadonly, shallowRef } from 'vue'
import { noop } from '@/core/async'
import { isImageFileType, type InputFileTypeRecords } from '../../core/values/file'
import { DataType, readFileContent } from './readFileContent'

export interface FileRecord {
  record: File
  name: string
  /** The preview of an image, as a data URL; empty for other files, which are never read. */
  base64String: string
}

interface FileLimits {
  max: number
  fileTypes: InputFileTypeRecords
}

/**
 * The chosen files of one input; `onChanged` hears of each position whose file is now another one, or gone.
 * Reading a preview takes time, so changes wait for each other, and name their file by its record, not its position.
 */
export function useFileRecords(limits: Readonly<FileLimits>, onChanged: (index: number) => void) {
  const records = shallowRef<readonly FileRecord[]>([])
  let queue: Promise<void> = Promise.resolve()

  /** A failure goes to the caller alone; the changes behind it still run. */
  async function inTurn(change: () => Promise<void> | void): Promise<void> {
    const done = queue.then(change)
    queue = done.catch(noop)
    await done
  }

  async function getFileRecord(file: File): Promise<FileRecord> {
    const base64String = isImageFileType(limits.fileTypes, file) ? await readFileContent(file, DataType.BASE64) : ''
    return { record: file, name: file.name, base64String }
  }

  /** The last position is reported first, so that the owner's list never has a gap. */
  function remove(record: FileRecord) {
    const index = records.value.indexOf(record)
    if (index === -1) return
    records.value = records.value.filter((other) => other !== record)
    for (let place = records.value.length; place >= index; place -= 1) onChanged(place)
  }

  /** Takes as many as there is room for; none when one of them cannot be read. */
  const handleFileList = (files: readonly File[]) =>
    inTurn(async () => {
      const start = records.value.length
      const added: FileRecord[] = []
      for (const file of files.slice(0, Math.max(0, limits.max - start))) added.push(await getFileRecord(file))
      records.value = [...records.value, ...added]
      added.forEach((_, offset) => onChanged(start + offset))
    })

  const replaceFile = (file: File, old: FileRecord) =>
    inTurn(async () => {
      const index = records.value.indexOf(old)
      if (index === -1) return
      const replacement = await getFileRecord(file).catch((error: unknown) => {
        // The customer wanted the old file gone: it must not be sent in the new one's place.
        remove(old)
        throw error
      })
      records.value = records.value.map((record) => (record === old ? replacement : record))
      onChanged(index)
    })

  const deleteFile = (record: FileRecord) => inTurn(() => remove(record))

  return { filesRecords: shallowReadonly(records), handleFileList, replaceFile, deleteFile }
}
