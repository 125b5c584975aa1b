import { AppError, AppUnexpectedError } from './AppError'
import { getBootstrapTranslations } from './bootstrapTranslations'
import { BtrKey } from './BtrKey'
import { toError } from './toError'

const technicalError = 'DUV2_TECHNICAL_ERROR'

let findText: (key: string) => string | undefined = (key) => getBootstrapTranslations()[key]

/** The i18n store hands over its translations when it is created; until then errors use the built-in ones. */
export function provideErrorTranslations(find: (key: string) => string | undefined): void {
  findText = find
}

/** A translation that has not been loaded yet is a line of underscores, which tells a customer nothing. */
function translate(key: string): string {
  const isReadable = (text: string | undefined): text is string => /[^_]/.test(text ?? '')
  return [findText(key), findText(technicalError)].find(isReadable) ?? getBootstrapTranslations()[technicalError] ?? key
}

/** An error that can be shown, for anything that was caught. An `AppError` stays the same object. */
export function convertToBaseError(error: unknown, message?: string): AppError {
  if (!(error instanceof AppError)) {
    return new AppUnexpectedError({
      message: message || translate(technicalError),
      originalError: toError(error, message || undefined),
    })
  }
  if (BtrKey.isBtrKey(error.message)) error.message = translate(BtrKey.normalizeBtrKey(error.message))
  return error
}

export function useErrorsConverter() {
  return { convertToBaseError }
}
