/** Plain texts, because the server may name a step that is not listed here. */
export const PaymentsFormStep = {
  /** The server knows it, but no payment system uses it. */
  SMS_CODE: 'SMS_CODE',
  INITIAL: 'INITIAL',
  NEW_CARD: 'NEW_CARD',
  /** The code of a saved card. */
  CVC: 'CVC',
  SECOND: 'SECOND',
} as const

export enum PaymentsProcedureAction {
  SUBMIT = 'submit',
  CANCEL = 'cancel',
  RETRY = 'retry',
  NEXT_STEP_SUBMIT = 'next_step_submit',
}

/** The state of the running submit; the server words the `result` of its answer alike. */
export const PaymentsProcedureStatus = { OK: 'OK', LOADING: 'LOADING', ERROR: 'ERROR', SUCCESS: 'SUCCESS' } as const
export type PaymentsProcedureStatus = keyof typeof PaymentsProcedureStatus

export enum PaymentCardField {
  CARD_NUMBER = 'cardnumber',
  CARD_HOLDER = 'cardholder',
  CARD_EXPIRATION = 'expiration',
  CARD_CVC = 'cvc',
  /** The token of a saved card, or `NEW_CARD_TOKEN`. */
  CARD = 'card',
}

export enum WithdrawalSystemsErrorCode {
  VERIFICATION_NEEDED = 'VERIFICATION_NEEDED',
  PAYOUT_BLOCKED = 'PAYOUT_BLOCKED',
  IDENT_NEEDED = 'IDENT_NEEDED',
}

/** The systems that are treated apart from the others. */
export enum PaymentSystemId {
  DEPTSUPISSTEREETTERMINAL = 'deptsupisstreetterminal',
  DEPTSUPISSBP = 'depetsupissbp',
  DEPKVUPI2 = 'depkvupi2',
  DEPETSUPISMIRPAY = 'depetsupismirpay',
  DEPPCSBP = 'deppcsbp',
  DEPETSUPISTINKOFFPAY = 'depetsupistinkoffpay',
}

export enum IdentificationStatusButtonId {
  CHECK_STATUS = 'checkStatus',
  RETRY = 'retry',
  CLOSE = 'close',
  TO_SUPPORT = 'toSupport',
}

export enum PaymentsDepositStatus {
  SUCCESS = 'success',
  PROCESS = 'process',
  FAIL = 'fail',
}

export enum PaymentErrorCode {
  PAYMENT_ERROR = 'PAYMENT_ERROR',
  PAYMENT_ERROR_WRONG_PAN = 'PAYMENT_ERROR_WRONG_PAN',
  PAYMENT_ERROR_DATE_EXPIRED = 'PAYMENT_ERROR_DATE_EXPIRED',
  PAYMENT_ERROR_WRONG_EXP_DATE = 'PAYMENT_ERROR_WRONG_EXP_DATE',
  PAYMENT_ERROR_WRONG_NAME = 'PAYMENT_ERROR_WRONG_NAME',
}

export enum TokenizeErrorCode {
  TOKENIZE_ERROR_INVALID_PAN = 'INVALID_PAN',
  TOKENIZE_ERROR_SESSION = 'SESSION',
}

export enum PaymentsModalType {
  DEPOSITS_OTHER_SUCCESS_MODAL = 'DEPOSITS_OTHER_SUCCESS_MODAL',
  WITHDRAWAL_CANCEL_SUCCESS_MODAL = 'WITHDRAWAL_CANCEL_SUCCESS_MODAL',
  WITHDRAWAL_CANCEL_MODAL = 'WITHDRAWAL_CANCEL_MODAL',
}
