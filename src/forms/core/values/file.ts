/*
 * Decides by name which files an input accepts and how they are shown, and checks the options of
 * file inputs. The extension of a name is looked up in the input's records, and both the image
 * test and the acceptance test rest on that lookup. Other helpers split or shorten names for
 * display. The two guards share one check of the common list options, then add what differs
 * between a list of rows and a drop area.
 */
import { isObject, isOptionalArray, isOptionalNumber, isOptionalString, isUndefined } from '@/core/guards'
import { isInputHintOptions, type InputHintOptions } from '../inputBase'

export enum InputFileType {
  Image = 'Image',
  Video = 'Video',
  Pdf = 'Pdf',
  Other = 'Other',
}

/** The files that an input accepts, by lower-case extension without the dot. An empty record accepts all. */
export type InputFileTypeRecords = Readonly<Record<string, { type: InputFileType }>>

/** What the inputs for several files accept unless they are told otherwise. */
export const defaultFileTypes: InputFileTypeRecords = {
  jpg: { type: InputFileType.Image },
  jpeg: { type: InputFileType.Image },
  png: { type: InputFileType.Image },
  pdf: { type: InputFileType.Pdf },
  mp4: { type: InputFileType.Video },
  mov: { type: InputFileType.Video },
  '3gp': { type: InputFileType.Video },
  webm: { type: InputFileType.Video },
  m4v: { type: InputFileType.Video },
}

type NamedFile = Pick<File, 'name'>

function findFileType(records: InputFileTypeRecords, { name }: NamedFile) {
  // Without a dot lastIndexOf gives -1, so the slice starts at 0 and the whole name is looked up.
  const extension = name.slice(name.lastIndexOf('.') + 1).toLowerCase()
  // Own keys alone count: a file called "x.constructor" would otherwise find the inherited member
  // of the record. A name ending in a dot has an empty extension and no type.
  return extension && Object.hasOwn(records, extension) ? records[extension] : undefined
}

export const isImageFileType = (records: InputFileTypeRecords, file: NamedFile) =>
  findFileType(records, file)?.type === InputFileType.Image

/**
 * The empty record is tested first, since a lookup in it finds nothing and would refuse each file.
 * With such a record a file is accepted, yet isImageFileType stays false for it.
 */
export const isAllowedFileType = (records: InputFileTypeRecords, file: NamedFile) =>
  Object.keys(records).length === 0 || findFileType(records, file) !== undefined

/**
 * The records of an input play no part here: "a.3gpp" is a Video although defaultFileTypes has no
 * entry for it.
 */
export function getFileKind(name: string): InputFileType {
  if (/.(?:jpe?g|png)$/i.test(name)) return InputFileType.Image
  if (/.(?:mp4|mov|3gpp?|webm|m4v)$/i.test(name)) return InputFileType.Video
  return /.pdf$/i.test(name) ? InputFileType.Pdf : InputFileType.Other
}

/**
 * The extension keeps its dot: "a.b.pdf" gives "a.b" and ".pdf". A dot at the very end is dropped,
 * so "a." gives "a" and an empty extension.
 */
export function splitFileName(fileName: string): { name: string; extention: string } {
  const dot = fileName.lastIndexOf('.')
  if (dot === -1) return { name: fileName, extention: '' }
  return { name: fileName.slice(0, dot), extention: fileName.endsWith('.') ? '' : fileName.slice(dot) }
}

/** Keeps the beginning and the extension of a long name; of one without a dot, the last character. */
export function shortenFileName(name: string): string {
  if (name.length <= 18) return name
  const dot = name.lastIndexOf('.')
  // The extension brings its own dot behind the three: "holiday-photo-2024.jpg", 22 characters,
  // becomes "holiday-phot....jpg".
  return `${name.slice(0, dot).slice(0, 12)}...${name.slice(dot)}`
}

interface ShownFile {
  fileType: InputFileType
  fileName: string
  imageSrc?: string | undefined
  hasError?: boolean | undefined
}

export function getFilePlaceholderProps({ fileType, fileName, imageSrc = '', hasError = false }: ShownFile) {
  const isImageFile = fileType === InputFileType.Image
  // A source given for another type of file is replaced by an empty string.
  return { imageSrc: isImageFile ? imageSrc : '', hasError, name: fileName, isImageFile }
}

export const getImageAcceptValue = () => 'image/*'

interface FileListOptions {
  name?: string | undefined
  max?: number | undefined
  fileTypes?: InputFileTypeRecords | undefined
}

/** The options of a list with a row for each file. */
export interface FileSingleOptions extends FileListOptions {
  label?: string | undefined
  placeholder?: string | undefined
  /**
   * Lists of messages here, whereas the drop area takes a single string for these two names from
   * InputHintOptions. The two guards differ accordingly.
   */
  error?: string[] | undefined
  errorRight?: string[] | undefined
}

/** The options of an area that files are dropped on. */
export interface FileMultipleOptions extends FileListOptions, InputHintOptions {
  formErrors?: string[] | undefined
}

/**
 * The entries of fileTypes are not looked into; being an object is enough.
 */
const hasFileListOptions = ({ name, max, fileTypes }: Record<string, unknown>) =>
  isOptionalString(name) && isOptionalNumber(max) && (isUndefined(fileTypes) || isObject(fileTypes))

export function isFileSingleOptions(value: unknown): value is FileSingleOptions {
  return (
    isObject(value) &&
    hasFileListOptions(value) &&
    [value['label'], value['placeholder']].every(isOptionalString) &&
    [value['error'], value['errorRight']].every(isOptionalArray)
  )
}

export function isFileMultipleOptions(value: unknown): value is FileMultipleOptions {
  return (
    isObject(value) && hasFileListOptions(value) && isOptionalArray(value['formErrors']) && isInputHintOptions(value)
  )
}
