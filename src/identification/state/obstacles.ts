import { RouteName } from '@/core/routing'
import { IconName } from '@/ui-kit/enums'
import { IdentificationStatusModalPreset as Preset, type IdentificationPhase } from './enums'
import { modalPresetOfPhase } from './phase'

/** What the customer is told who may not pay or bet, and the way on. The texts are translation keys. */
export interface IdentificationObstacle {
  /** May have a place for the phone number: "mobile". */
  title: string
  text?: string
  cmsKey?: string
  button: string
  icon?: IconName
  /** Without one the button only closes: nothing on these pages would help. */
  routeName?: RouteName
}

const identify = {
  button: 'JS_MOBILE_IDENT_HUB_ESIA_RETRY_BTN',
  icon: IconName.SHIELD,
  routeName: RouteName.IDENTIFICATION,
}

export const obstacles: Record<Exclude<Preset, Preset.NONE>, IdentificationObstacle> = {
  IDENTIFICATION_NEEDED: {
    ...identify,
    title: 'JS_U_NOT_IDENTIFIED',
    text: 'DUV2_IDENTIFICATION_NEEDED_FOR_DEPOSITS',
  },
  IDENTIFICATION_IN_PROGRESS: {
    title: 'DUV2_IDENTIFICATION_IN_PROGRESS_MODAL_TITLE',
    text: 'DUV2_IDENTIFICATION_IN_PORGRESS_FOR_DEPOSITS_MODAL',
    button: 'DUV2_IDENTIFICATION_CHECK_STATUS_BUTTON',
    routeName: RouteName.IDENTIFICATION,
  },
  UNREGISTERED_WALLET_ID: {
    ...identify,
    title: 'DUV2_UNREGISTERED_WALLET_ID_ERROR_TITLE',
    text: 'DUV2_UNREGISTERED_WALLET_ID_ERROR_MESSAGE',
  },
  PASSPORT_EXPIRED: {
    ...identify,
    title: 'DUV2_IDENTIFICATION_PASSPORT_EXPIRED_ERROR_TITLE',
    text: 'DUV2_IDENTIFICATION_PASSPORT_EXPIRED_ERROR_DESCRIPTION',
  },
  REMOVED_ACCOUNT: {
    title: 'DUV2_TSUPIS_ACCOUNT_REMOVED_ERROR_TITLE',
    text: 'DUV2_TSUPIS_ACCOUNT_REMOVED_ERROR_TO_SUPPORT_DESCRIPTION',
    button: 'DUV2_ERROR_BTN_SUPPORT',
    routeName: RouteName.SUPPORT,
  },
  CUSTOMER_BLOCKED: {
    title: 'DUV2_TSUPIS_LOCKED_CUSTOMER_ERROR_TITLE',
    cmsKey: 'DUV2_TSUPIS_LOCKED_CUSTOMER_ERROR_DESCRIPTION',
    button: 'DUV2_CLOSE',
  },
}

export function describeObstacle(phase: IdentificationPhase): IdentificationObstacle {
  const preset = modalPresetOfPhase[phase]
  return obstacles[preset === Preset.NONE ? Preset.IDENTIFICATION_NEEDED : preset]
}
