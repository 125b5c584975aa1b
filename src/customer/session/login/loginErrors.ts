import { useI18n } from '@/core/app/i18n'
import { PresetName, useDialogs, type DialogHandle } from '@/core/app/ui-state/dialogs'
import { convertToBaseError } from '@/core/errors'

/** The server's words for a wrong login or password. */
export enum LoginFailureCode {
  LOGIN_BY_EMAIL_FAILED = 'LOGIN_BY_EMAIL_FAILED',
  LOGIN_BY_ACCOUNT_FAILED = 'LOGIN_BY_ACCOUNT_FAILED',
  LOGIN_BY_PHONE_FAILED = 'LOGIN_BY_PHONE_FAILED',
}

/** What the phone or the single sign-on server has saved is no longer right. */
export const INVALID_LOGIN_DATA = 'INVALID_LOGIN_DATA'

export const codeOf = (error: unknown): string => convertToBaseError(error).code.toString()

export const isWrongLogin = (error: unknown): boolean => Object.hasOwn(LoginFailureCode, codeOf(error))

export function useLoginWarnings() {
  const { $t } = useI18n()
  const { showDialog } = useDialogs()
  return {
    messageOf: (error: unknown): string => convertToBaseError(error).message,
    warn: (confirmMessage: string, title = $t('DUV2_MODALTITLE_ATTENTION')): DialogHandle =>
      showDialog({ presetName: PresetName.ALERT_WARNING, options: { title, confirmMessage } }),
  }
}
