import { CaptchaType } from '@/api'
import { GqlApiCaptchaRequiredError } from '@/api/client'
import { useIsStanding } from '@/core/utils/dom'
import { useCaptchaStore, type CaptchaRequesterStrategy } from '@/customer/session'
import { getFormNeighbours } from '@/forms/core/formNeighbours'
import { shallowReadonly, shallowRef } from 'vue'

/** Gets the answer of a challenge that was passed for this very try, and the type of that challenge. */
type Request = (captchaAnswer: string | null, captchaType?: CaptchaType) => Promise<void>

interface SendOptions {
  /** The site's settings may want a captcha before a letter or a code is asked for the first time. */
  isFirstSend?: boolean
  /** Takes back what a request has stored, when its answer came after the screen was left. */
  undo?: () => void
}

/** Sends one request at a time, and again behind a captcha for as long as the server asks for one. */
export function useCaptchaRequest(captchaRequesterStrategy: CaptchaRequesterStrategy) {
  const settings = useCaptchaStore().captchaSettingsForStrategy(captchaRequesterStrategy)
  const isPending = shallowRef(false)
  const isStanding = useIsStanding()

  async function attempt(request: Request, captchaType?: CaptchaType): Promise<boolean> {
    const answer = captchaType && (await getFormNeighbours().solveCaptcha({ captchaType, captchaRequesterStrategy }))
    if (!isStanding() || (captchaType && !answer)) return false
    try {
      await request(answer ?? null, captchaType)
      return true
    } catch (error) {
      if (!(error instanceof GqlApiCaptchaRequiredError)) throw error
      const wanted = Object.values(CaptchaType).find((type) => type === error.extensions['captchaType'])
      return isStanding() && attempt(request, wanted ?? settings.value.captchaType)
    }
  }

  /** Says whether the screen may go on: not after a closed challenge, nor when it is gone. Rejects with any failure. */
  async function send(request: Request, { isFirstSend = false, undo }: SendOptions = {}): Promise<boolean> {
    if (isPending.value) return false
    const { isEnforced, captchaType } = settings.value
    isPending.value = true
    try {
      const isDone = await attempt(request, isFirstSend && isEnforced ? captchaType : undefined)
      if (isDone && !isStanding()) undo?.()
      return isDone && isStanding()
    } finally {
      isPending.value = false
    }
  }

  return { isPending: shallowReadonly(isPending), send }
}
