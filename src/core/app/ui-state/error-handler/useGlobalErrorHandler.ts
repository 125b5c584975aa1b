import { ApiConnectionError } from '@/api/client'
import { getAnalytics } from '@/core/app/composables/analytics'
import { AppError, BtrKey, isEngineError, LogLevel } from '@/core/errors'
import { useI18n } from '@/core/app/i18n'
import { logger } from '@/core/logging'
import { RouteName } from '@/core/routing'
import { useAuthStore } from '@/core/app/stores/session'
import { askAnywhere, PresetName, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { watch } from 'vue'
import { accessDenied, chooseReaction, describeFailure } from './describeFailure'

/** The application's router, as far as failures need it. */
interface PageOpener {
  push: (to: { name: string }) => Promise<unknown>
}

/** For failures that nobody has caught: tells the customer what concerns them, and the log the rest. */
export function useGlobalErrorHandler(router: PageOpener) {
  function handleError(error: unknown): void {
    if (!(error instanceof Error)) return
    const failure = describeFailure(error)
    const reaction = chooseReaction(error, failure)
    if (reaction === 'nothing') return
    if (reaction === 'unavailable') {
      void router.push({ name: RouteName.ERROR_SERVICE_UNAVAILABLE_503 })
      return
    }
    if (reaction === 'dialog') {
      if (failure.code === accessDenied) void endSession(router)
      else showError(error, failure.code)
    }
    logFailure(error, failure.code)
  }

  return { handleError }
}

/** The server has ended the session. Whoever knows that already, or has only a short one, is not told. */
async function endSession(router: PageOpener): Promise<void> {
  const auth = useAuthStore()
  if (!auth.isLoggedIn || auth.isTemporarySession) return
  auth.forgotSession()

  const { $t } = useI18n()
  const answer = await askAnywhere({
    id: 'AccessDeniedModal',
    presetName: PresetName.ALERT_ERROR,
    options: {
      iconName: 'clock',
      title: $t('DUV2_ACCESS_DENIED_ERROR_TITLE'),
      confirmMessage: $t('DUV2_ACCESS_DENIED_ERROR_DESCRIPTION'),
      buttons: [{ label: $t('DUV2_ACCESS_DENIED_ERROR_BUTTON') }],
    },
  })
  if (!answer) return
  getAnalytics().clickMap({ enter: 'sessionExpiredEnter' })
  await router.push({ name: RouteName.LOGIN })
}

/** Equal failures share an id, so one tap closes all their dialogs. */
function showError(failure: Error, code: string): void {
  const { $t } = useI18n()
  const dialogs = useDialogsStore()
  const getText = () => {
    if (failure instanceof ApiConnectionError) return $t('CONNECTION_ERROR')
    if (isEngineError(failure)) return $t('DUV2_TECHNICAL_ERROR')
    return BtrKey.isBtrKey(failure.message) ? $t(BtrKey.normalizeBtrKey(failure.message)) : failure.message
  }

  const { id, promise } = dialogs.showDialog({
    id: `GlobalError${code}-${failure.message}`,
    presetName: PresetName.ALERT_ERROR,
    options: { confirmMessage: getText() },
  })
  // The server may name a translation that has not been loaded yet.
  const stop = watch(getText, (confirmMessage) => dialogs.updateDialogProps(id, { confirmMessage }))
  void promise.then(stop)
}

function logFailure(error: Error, code: string): void {
  if (error instanceof ApiConnectionError && error.silent) error.setLogLevel(LogLevel.DEBUG)
  const level = error instanceof AppError ? error.logLevel : LogLevel.ERROR
  if (level === LogLevel.DEBUG) logger.debug(error)
  else if (level === LogLevel.INFO) logger.info(error)
  else if (level === LogLevel.WARN) logger.warn(error)
  // An ended session is no fault.
  else if (code !== accessDenied) logger.error(error)
}
