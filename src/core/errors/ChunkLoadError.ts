/*
 * An application error that remembers which path failed to load and adds it to its own record for
 * the log.
 */
import { AppError, type AppErrorOptions, type SerializedError } from './AppError'
import { ErrorCode } from './ErrorCode'

/** The code of a page could not be loaded. */
export class ChunkLoadError extends AppError {
  override name = 'ChunkLoadError'
  readonly chunkPath: string

  constructor({ chunkPath, ...options }: AppErrorOptions & { chunkPath: string }) {
    // The code stands after the spread, so no option can replace it.
    super({ ...options, code: new ErrorCode('CHUNK_LOAD_ERROR') })
    this.chunkPath = chunkPath
  }

  override getSerializable(): SerializedError {
    return { ...super.getSerializable(), chunkPath: this.chunkPath }
  }
}
