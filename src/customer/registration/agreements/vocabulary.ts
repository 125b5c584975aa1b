export enum TsupisAgreementType {
  OFFER = 'offer',
  PERSONAL_DATA = 'personal-data',
}

/** The accepted version of the offer or of the personal-data agreement (PDA) is not the current one. */
export enum TsupisAgreementError {
  WRONG_OFFER_TIME = 'WRONG_OFFER_TIME',
  WRONG_OFFER_VERSION = 'WRONG_OFFER_VERSION',
  WRONG_PDA_TIME = 'WRONG_PDA_TIME',
  WRONG_PDA_VERSION = 'WRONG_PDA_VERSION',
}

export function isTsupisAgreementError(code: string): boolean {
  return Object.values<string>(TsupisAgreementError).includes(code)
}
