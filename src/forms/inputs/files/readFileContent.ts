/*
 * Reads a file as text or as a data URL, and turns the events of a FileReader into one promise. A
 * load resolves it; an abort or an error rejects it with a FileReaderError.
 */
import { AppError, ErrorCode, toError, type AppErrorOptions } from '@/core/errors'

export enum DataType {
  TEXT = 'TEXT',
  /** As a data URL. */
  BASE64 = 'BASE64',
}

export class FileReaderError extends AppError {
  override name = 'FileReaderError'

  constructor(options: AppErrorOptions = {}) {
    // The options are spread first, so a caller cannot replace the code or the message.
    super({ ...options, code: new ErrorCode('FILE_READER_ERROR'), message: 'BTR_DUV2_FILE_READER_ERROR' })
  }
}

export function readFileContent(file: Blob, dataType: DataType): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.addEventListener('load', () => resolve(reader.result as string))
    reader.addEventListener('abort', () => reject(new FileReaderError()))
    reader.addEventListener('error', () => {
      reject(new FileReaderError({ originalError: toError(reader.error ?? new Error('Unknown FileReader error')) }))
    })
    if (dataType === DataType.BASE64) reader.readAsDataURL(file)
    else reader.readAsText(file)
  })
}
