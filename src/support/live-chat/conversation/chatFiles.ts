/*
 * Decides how a chat file appears: as an image or with an icon, and under what name.
 */
import { FileUtils } from '@/core/utils/dom'
import { IconName } from '@/ui-kit/enums'
import { isWebFile, type LiveChatFile } from '../client/records'

const longestName = 21
/** What a shortened name keeps of its beginning and its extension together. */
const keptOfName = 17

/**
 * Goes by the URL, whatever the file's name says.
 */
export const isImageFile = (file: LiveChatFile) => isWebFile(file) && FileUtils.isImage(file.url)

export const getFileIcon = (name: string) =>
  FileUtils.extension(name).toUpperCase() === 'PDF' ? IconName.FILE_PDF : IconName.FILE_DOWNLOAD

/**
 * A 22-character name ending in `.jpeg` keeps 17 - 4 = 13 characters, then dots and extension: 20
 * in all.
 */
export function formattedFileName(name: string): string {
  if (name.length <= longestName) return name
  const extension = FileUtils.extension(name)
  return `${name.slice(0, keptOfName - extension.length)}...${extension}`
}
