/*
 * Binds the shared captcha request to the password recovery strategy.
 */
import { CaptchaRequesterStrategy } from '@/customer/session'
import { useCaptchaRequest } from '../useCaptchaRequest'

export const useRecoveryRequest = () => useCaptchaRequest(CaptchaRequesterStrategy.RESTORE_PASSWORD)
