/*
 * Opens the link of an authenticator app; an error thrown meanwhile is logged, not passed on.
 */
import { logger } from '@/core/logging'
import { openDocument } from '@/device/links'

export enum TfaAppLink {
  GOOGLE_AUTHENTICATOR = 'otpauth://totp',
}

export function openAuthenticatorApp(link: TfaAppLink): void {
  try {
    openDocument(link)
  } catch {
    logger.error('No g2sv application installed')
  }
}
