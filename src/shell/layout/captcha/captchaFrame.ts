import { JsonUtils } from '@/core/async'
import { AppUnexpectedError, ErrorCode, type AppError } from '@/core/errors'
import { isObject, isString } from '@/core/guards'
import { PostMessageEvent } from '@/core/app/ui-state/post-message'
import { CaptchaServiceError } from '@/customer/session'

/** How much room the framed page wants. */
export enum CaptchaWrapperState {
  None = 'None',
  Collapse = 'Collapse',
  Expand = 'Expand',
}

/** What the framed captcha page tells. */
export class CaptchaFrameEvent extends PostMessageEvent {
  static readonly verify = new CaptchaFrameEvent('captcha-verify')
  static readonly expired = new CaptchaFrameEvent('captcha-expired')
  static readonly error = new CaptchaFrameEvent('captcha-error')
  static readonly wrapperState = new CaptchaFrameEvent('captcha-wrapper-state')
}

/** The error that the framed page has written as JSON. Nothing but its message and its code is taken over. */
export function readFrameError(payload: unknown): AppError {
  const text = isObject(payload) && isString(payload['errorJSON']) ? payload['errorJSON'] : ''
  const written = JsonUtils.parse(text)
  if (!isObject(written) || written['name'] === 'CaptchaServiceError') return new CaptchaServiceError()
  const { message, code } = written
  return new AppUnexpectedError({
    ...(isString(message) && { message }),
    ...(isString(code) && { code: new ErrorCode(code) }),
  })
}

export function readWrapperState(payload: unknown): CaptchaWrapperState {
  const state = isObject(payload) ? payload['state'] : undefined
  return Object.values(CaptchaWrapperState).find((known) => known === state) ?? CaptchaWrapperState.None
}
