import { CaptchaType } from '@/api'
import { useI18n } from '@/core/app/i18n'
import { DialogAction, PresetName, useDialogs } from '@/core/app/ui-state/dialogs'
import { JsonUtils } from '@/core/async'
import { isError, isString } from '@/core/guards'
import { logger } from '@/core/logging'
import { verifyAndroidRecaptcha } from '@/device/phone'
import { captchaChallengeWasShown, isCaptchaModalResult, isNonEmptyCaptchaToken } from '@/forms/core/captchaVocabulary'
import type { CaptchaTask } from '@/forms/core/formNeighbours'
import { useCaptchaStore } from './captcha.store'
import { CaptchaServiceError } from './CaptchaServiceError'

/** A token may stand anywhere in the provider's answer: the log gets only the beginning of long strings. */
function shortenForLog(_key: string, value: unknown): unknown {
  if (isError(value)) return { name: value.name, message: value.message }
  return isString(value) && value.length > 20 ? `${value.slice(0, 20)}…` : value
}

function reportFailure(what: 'error' | 'unknown response', answer: unknown, captchaType: CaptchaType) {
  const text = JsonUtils.stringify(answer, { replacer: shortenForLog })
  logger.error(`[TheCaptchaVerificationWatcher]: ${what}=${text}; captchaType=${captchaType}`)
  return new CaptchaServiceError()
}

function askPhone(captchaType: CaptchaType): Promise<string> {
  sessionStorage.setItem(captchaChallengeWasShown, 'true')
  return new Promise((resolve, reject) => {
    verifyAndroidRecaptcha(
      useCaptchaStore().getSiteKeyByCaptchaType(captchaType).value,
      (answer) => {
        if (isNonEmptyCaptchaToken(answer)) resolve(answer)
        else reject(reportFailure('unknown response', answer, captchaType))
      },
      (failure) => reject(reportFailure('error', failure, captchaType)),
    )
  })
}

async function askInDialog({ captchaType, captchaRequesterStrategy }: CaptchaTask): Promise<string | undefined> {
  const dialog = useDialogs().showDialog({
    presetName: PresetName.CAPTCHA,
    options: {
      title: useI18n().$t('DUV2_CAPTCHA_CHECK_MODAL_CAPTION'),
      fullHeight: false,
      ...(captchaRequesterStrategy && { captchaRequesterStrategy }),
      captchaType,
    },
  })
  let answer: unknown
  dialog.subscribe({ [DialogAction.MODAL_CLOSE]: ({ value }) => void (answer = value) })
  // Also a dialog that is taken away without an answer must end the screen's wait.
  await dialog.promise

  if (!isCaptchaModalResult(answer)) throw reportFailure('unknown response', answer, captchaType)
  if (isError(answer?.captchaResponse)) throw answer.captchaResponse
  return answer?.captchaResponse
}

/** Gives the token, or nothing when the customer has closed the challenge. Rejects when the check has failed. */
export function solveCaptcha(task: CaptchaTask): Promise<string | undefined> {
  return task.captchaType === CaptchaType.ANDROID_RECAPTCHA ? askPhone(task.captchaType) : askInDialog(task)
}
