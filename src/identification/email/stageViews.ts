import { EmailConfirmationState as Stage } from './EmailConfirmationState'

/** How a stage is drawn. Texts are translation keys. */
interface StageView {
  heading: string
  /** Paragraphs, with places for the address, the retry link and the support link. */
  texts: string[]
  footer?: 'confirm' | 'try-again' | 'close'
  isSuccess?: boolean
}

/** None while there is only a loader to show. */
export function getStageView(stage: Stage, isLoggedIn: boolean): StageView | undefined {
  const notConfirmed = 'DUV2_CONFIRM_EMAIL_CAPTION_NOT_CONFIRMED'
  const uselessLink = { heading: 'DUV2_CONFIRM_EMAIL_CAPTION_WRONG_TOKEN', texts: ['DUV2_CONFIRM_EMAIL_WRONG_TOKEN'] }

  switch (stage) {
    case Stage.PENDING_CHECK:
      return undefined
    case Stage.EMAIL_UNKNOWN:
      // Only the support can add an address.
      return isLoggedIn ? { heading: notConfirmed, texts: ['DUV2_CONFIRM_EMAIL_UNKNOWN'], footer: 'close' } : undefined
    case Stage.EMAIL_IS_NOT_CONFIRMED:
      return { heading: notConfirmed, texts: ['DUV2_CONFIRM_EMAIL_FOLLOW_LINK'], footer: 'confirm' }
    case Stage.WAIT_FOR_CONFIRMATION:
      return {
        heading: 'DUV2_CONFIRM_EMAIL_CAPTION_CHECK',
        texts: ['DUV2_CONFIRM_EMAIL_SENT', 'DUV2_CONFIRM_EMAIL_SPAM'],
        isSuccess: true,
      }
    case Stage.TOO_MANY_REQUESTS:
      return {
        heading: 'DUV2_CONFIRM_EMAIL_CAPTION_TOO_MANY_REQUESTS',
        texts: ['DUV2_CONFIRM_EMAIL_MANY_REQUESTS'],
        footer: 'close',
      }
    case Stage.CONFIRM_SUCCESS:
      return {
        heading: 'DUV2_CONFIRM_EMAIL_CAPTION_SUCCESS',
        texts: ['DUV2_CONFIRM_EMAIL_SUCCESS_TEXT'],
        footer: 'close',
        isSuccess: true,
      }
    case Stage.ALREADY_CONFIRMED:
      return { ...uselessLink, footer: 'close' }
    case Stage.TECH_ERROR:
      return {
        heading: 'DUV2_CONFIRM_EMAIL_CAPTION_TECH_ERROR',
        texts: ['DUV2_CONFIRM_EMAIL_TECH_ERROR'],
        footer: 'try-again',
      }
    case Stage.WRONG_TOKEN:
      // Only a logged-in customer can ask for a new link.
      return { ...uselessLink, footer: isLoggedIn ? 'try-again' : 'close' }
  }
}
