import { ApiServiceUnavailableError, GqlApiAccessDeniedError, GqlApiServiceError } from '@/api/client'
import { useI18n } from '@/core/app/i18n'
import { PresetName, useDialogs, type DialogHandle } from '@/core/app/ui-state/dialogs'
import { BtrKey, isEngineError, toError } from '@/core/errors'
import { logger } from '@/core/logging'
import { StringUtils } from '@/core/utils/text'

/** The server says no in two ways: by an error, or by any other result than these. */
export function isDone(result: string | null | undefined): boolean {
  return result == null || result === 'OK' || result === 'SUCCESS'
}

/** For a refusal that came as an ordinary answer: it fails like one that came as an error. */
export function createRefusal(message: string): GqlApiServiceError {
  return new GqlApiServiceError({
    extensions: { errorCode: 'REFUSED', message, classification: 'DataFetchingException' },
  })
}

/** Gives the answer back unless it says no. */
export function assertDone<Answer extends { result?: string | null; msg?: string | null }>(answer: Answer): Answer {
  if (!isDone(answer.result)) throw createRefusal(answer.msg || useI18n().$t('DUV2_TECHNICAL_ERROR'))
  return answer
}

/** What was done stays done when a reload after it fails, so such a failure only goes to the log. */
export async function reloadQuietly(...reloads: readonly Promise<unknown>[]): Promise<void> {
  for (const reload of await Promise.allSettled(reloads)) {
    if (reload.status === 'rejected') logger.info('[outcome] A reload has failed', reload.reason)
  }
}

/** A failure in the customer's words. Escaped, because dialogs and notices read their text as markup. */
export function failureMarkup(failure: unknown): string {
  const { $t } = useI18n()
  // Its own words say that the whole site is down, and whoever reads this sees that it works.
  if (failure instanceof ApiServiceUnavailableError) return $t('DUV2_SECTION_UNAVAILABLE')
  if (isEngineError(failure)) return $t('DUV2_TECHNICAL_ERROR')
  const { message } = toError(failure)
  if (BtrKey.isBtrKey(message)) return $t(BtrKey.normalizeBtrKey(message))
  return StringUtils.escapeSpecialCharacters(message) || $t('DUV2_TECHNICAL_ERROR')
}

/** An ended session is no page's business: the application's own handler must hear of it. */
export function rethrowSessionEnd(failure: unknown): void {
  if (failure instanceof GqlApiAccessDeniedError) throw failure
}

/** Tells of a failure that the page has caught: as a warning under the title, without one as an error. */
export function showFailure(failure: unknown, title?: string): DialogHandle {
  rethrowSessionEnd(failure)
  return useDialogs().showDialog({
    presetName: title ? PresetName.ALERT_WARNING : PresetName.ALERT_ERROR,
    options: { ...(title && { title }), confirmMessage: failureMarkup(failure) },
  })
}
