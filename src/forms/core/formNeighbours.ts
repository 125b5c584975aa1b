import type { CaptchaType } from '@/api'
import type { CaptchaRequesterStrategy } from './captchaVocabulary'

export interface CaptchaTask {
  captchaType: CaptchaType
  captchaRequesterStrategy?: CaptchaRequesterStrategy | undefined
}

/** What inputs need of the customer's session. The getters read stores, so a `computed` follows them. */
export interface FormNeighbours {
  /** The customer's country: "RU" and 7. */
  getCountry: () => { code: string; phonePrefix: number }
  getCurrencySign: () => string
  /** Gives the token, or nothing when the customer has closed the challenge. Rejects when the check has failed. */
  solveCaptcha: (task: CaptchaTask) => Promise<string | undefined>
}

/** Until the port is filled, as in the gallery, inputs assume the home market and no captcha can be passed. */
let neighbours: FormNeighbours = {
  getCountry: () => ({ code: 'RU', phonePrefix: 7 }),
  getCurrencySign: () => '₽',
  solveCaptcha: () => Promise.reject(new Error('Forms have no captcha check. Call provideFormNeighbours first.')),
}

export function provideFormNeighbours(given: Partial<FormNeighbours>): void {
  neighbours = { ...neighbours, ...given }
}

export const getFormNeighbours = (): FormNeighbours => neighbours
