import { appEnvironment } from '@/core/env'

/**
 * Texts that this application has brought along: a server that does not know them yet would leave blanks. They come in
 * a file of their own, which is loaded only for such a server. Those without a Russian text have it built in, because
 * they must be readable without any server too.
 */
export const newTexts: Readonly<Record<string, { ru?: string; en: string }>> = {
  DUV2_PROMOTION_LIKE: { ru: 'Нравится', en: 'Like' },
  DUV2_PROMOTION_DISLIKE: { ru: 'Не нравится', en: 'Dislike' },
  DUV2_RESTORE_PASSWORD_OUTCOME_UNKNOWN: {
    ru: 'Связь прервалась, когда мы сохраняли ваш новый пароль, и он мог уже измениться. Попробуйте войти с ним.',
    en: 'The connection broke while we were saving your new password, so it may have changed already. Try to log in with it.',
  },
  DUV2_CONFIRM_EMAIL_UNKNOWN: {
    ru: 'В вашем профиле нет электронной почты. Чтобы её добавить, напишите в {support}.',
    en: 'There is no email address in your profile. To add one, contact {support}.',
  },
  DUV2_SECTION_UNAVAILABLE: {
    ru: 'Этот раздел временно недоступен. Повторите попытку чуть позже.',
    en: 'This section is temporarily unavailable. Try again a little later.',
  },
  DUV2_LOAD_FAILED: { ru: 'Не удалось загрузить: {part}', en: 'Couldn’t load: {part}' },
  DUV2_PAYMENT_OUTCOME_UNKNOWN: {
    en: 'We don’t know whether this transaction went through. Check your history before you repeat it.',
  },
  DUV2_PAYMENT_ALREADY_SENT: {
    en: 'This transaction has been sent already, and was not sent a second time. Your history shows the result. If you want another one like it, begin again.',
  },
  DUV2_ROUTING_TITLE_DOCUMENTS: { ru: 'Документы', en: 'Documents' },
  DUV2_LIVECHAT_NOT_SENT: { ru: 'Не отправлено. Попробуйте ещё раз.', en: 'Not sent. Try again.' },
  DUV2_LIVECHAT_DOWNLOAD: { ru: 'Скачать', en: 'Download' },
  DUV2_LIVECHAT_SOUND_ON: { ru: 'Включить звук', en: 'Turn the sound on' },
  DUV2_LIVECHAT_SOUND_OFF: { ru: 'Выключить звук', en: 'Turn the sound off' },
}

export function getNewText(key: string): string | undefined {
  const language = appEnvironment.ENV_LANGUAGE?.startsWith('en') ? 'en' : 'ru'
  return newTexts[key]?.[language]
}
