import { PinCodeStep } from './PinCodeStep'

export interface PinEntry {
  /** What is done with the six digits: kept for their repetition, or given to the module's action of this name. */
  readonly action: 'remember' | 'create' | 'verify' | 'delete' | 'login'
  /** Where the flow goes on once that has worked; null ends it. */
  readonly next: PinCodeStep | null
}

/** The server has no operation that changes a PIN: the old one is deleted, then the new one created. */
const entries: Readonly<Partial<Record<PinCodeStep, PinEntry>>> = {
  [PinCodeStep.CREATE]: { action: 'remember', next: PinCodeStep.CREATE_CONFIRM },
  [PinCodeStep.CREATE_CONFIRM]: { action: 'create', next: PinCodeStep.MODAL_CREATE_SUCCESS },
  [PinCodeStep.VERIFY]: { action: 'verify', next: PinCodeStep.SUCCESS_VERIFY },
  [PinCodeStep.UPDATE_PREV]: { action: 'delete', next: PinCodeStep.UPDATE },
  [PinCodeStep.UPDATE]: { action: 'remember', next: PinCodeStep.UPDATE_CONFIRM },
  [PinCodeStep.UPDATE_CONFIRM]: { action: 'create', next: PinCodeStep.MODAL_UPDATE_SUCCESS },
  [PinCodeStep.DELETE]: { action: 'delete', next: null },
  [PinCodeStep.LOGIN]: { action: 'login', next: null },
}

/** Nothing for the steps that take no digits. */
export const findEntry = (step: PinCodeStep | null): PinEntry | undefined => (step ? entries[step] : undefined)

/** The translation keys of the top bar's titles. The steps with a dialog have none. */
export const stepTitles: Readonly<Partial<Record<PinCodeStep, string>>> = {
  [PinCodeStep.CREATE]: 'DUV2_ENTER_NEW_PIN_CODE',
  [PinCodeStep.UPDATE]: 'DUV2_ENTER_NEW_PIN_CODE',
  [PinCodeStep.CREATE_CONFIRM]: 'DUV2_CONFIRM_PIN_CODE',
  [PinCodeStep.UPDATE_CONFIRM]: 'DUV2_CONFIRM_PIN_CODE',
  [PinCodeStep.VERIFY]: 'DUV2_PIN_CODE_ENTER_PIN_CODE',
  [PinCodeStep.SUCCESS_VERIFY]: 'DUV2_PIN_CODE_ENTER_PIN_CODE',
  [PinCodeStep.DELETE]: 'DUV2_PIN_CODE_ENTER_PIN_CODE',
  [PinCodeStep.LOGIN]: 'DUV2_PIN_CODE_ENTER_PIN_CODE',
  [PinCodeStep.COUNTDOWN]: 'DUV2_PIN_CODE_ENTER_PIN_CODE',
  [PinCodeStep.UPDATE_PREV]: 'DUV2_ENTER_OLD_PIN_CODE',
}

type Steps = readonly (PinCodeStep | null)[]

/** In these, six equal digits are simply a wrong PIN. */
export const DISABLED_TWEAK_STEPS: Steps = [
  PinCodeStep.LOGIN,
  PinCodeStep.VERIFY,
  PinCodeStep.UPDATE_PREV,
  PinCodeStep.CREATE_CONFIRM,
  PinCodeStep.DELETE,
]

export const STEPS_WITHOUT_FORGOT: Steps = [PinCodeStep.CREATE, PinCodeStep.CREATE_CONFIRM]

export const PIN_CODE_CREATE_STEPS: Steps = [PinCodeStep.MODAL_CREATE, PinCodeStep.CREATE, PinCodeStep.CREATE_CONFIRM]
