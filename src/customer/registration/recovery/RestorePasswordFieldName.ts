/** The fields of the server's recovery forms. */
export enum RestorePasswordFieldName {
  PHONE = 'phone',
  EMAIL = 'email',
  CAPTCHA_TOKEN = 'captchaAnswer',
  SUFFIX = 'suffix',
}
