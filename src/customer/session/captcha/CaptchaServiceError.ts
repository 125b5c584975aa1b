import { AppErrorCode, AppUnexpectedError, type AppErrorOptions } from '@/core/errors'

/** The provider of the captcha has failed, or has answered with something that is no token. */
export class CaptchaServiceError extends AppUnexpectedError {
  override name = 'CaptchaServiceError'

  constructor(options: AppErrorOptions = {}) {
    super({
      ...options,
      code: AppErrorCode.APP_UNEXPECTED_ERROR,
      message: 'BTR_DUV2_CAPTCHA_SERVICE_ERROR',
      silent: false,
    })
  }
}
