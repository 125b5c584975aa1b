/** What the PIN screen shows. Whoever starts a flow sets the first step and opens the screen. */
export enum PinCodeStep {
  /** The offer to create a PIN. */
  MODAL_CREATE = 'MODAL_CREATE',
  CREATE = 'CREATE',
  CREATE_CONFIRM = 'CREATE_CONFIRM',
  MODAL_CREATE_SUCCESS = 'MODAL_CREATE_SUCCESS',
  /** The PIN confirms the operation that `pinCodePlace` names. */
  VERIFY = 'VERIFY',
  SUCCESS_VERIFY = 'SUCCESS_VERIFY',
  /** The current PIN, before it is changed. */
  UPDATE_PREV = 'UPDATE_PREV',
  UPDATE = 'UPDATE',
  UPDATE_CONFIRM = 'UPDATE_CONFIRM',
  MODAL_UPDATE_SUCCESS = 'MODAL_UPDATE_SUCCESS',
  DELETE = 'DELETE',
  LOGIN = 'LOGIN',
  /** Too many wrong codes: the time until the next try. */
  COUNTDOWN = 'COUNTDOWN',
  /** The server has refused the token of a reset. */
  TOKEN_EXPIRED = 'TOKEN_EXPIRED',
}
