/*
 * Gives, for each way a phone binding can fail, the heading, the text and the actions to offer
 * with it. The texts are held as keys, so translating them is left to whoever shows them.
 * describeBindError picks the view, and the labels of its actions are then found in
 * actionLabelKeys.
 */
import type { BindPhoneError } from '@/api'

export enum BindPhoneErrorAction {
  TryAgain = 'try-again',
  GoToSupport = 'go-to-support',
  ChangePersonalData = 'change-personal-data',
  GoToTsupis = 'go-to-tsupis',
}
const { ChangePersonalData, GoToSupport, GoToTsupis, TryAgain } = BindPhoneErrorAction

/**
 * As a Record over the whole enum, this does not compile when a new action has no label.
 */
export const actionLabelKeys: Record<BindPhoneErrorAction, string> = {
  [TryAgain]: 'DUV2_TSUPIS_TRY_AGAIN_ACTION',
  [GoToSupport]: 'DUV2_TSUPIS_GO_TO_SUPPORT_ACTION',
  [ChangePersonalData]: 'DUV2_TSUPIS_CHANGE_BIRTH_DATE_ACTION',
  [GoToTsupis]: 'DUV2_TSUPIS_GO_TO_TSUPIS_ACTION',
}

interface BindErrorView {
  headingKey: string
  textKey: string
  actions: readonly BindPhoneErrorAction[]
}

/**
 * A new BindPhoneError likewise needs an entry here before the code compiles.
 */
const views: Record<BindPhoneError, BindErrorView> = {
  TECHNICAL: {
    headingKey: 'DUV2_TSUPIS_BIND_TECHNICAL_ERROR_TITLE',
    textKey: 'DUV2_TSUPIS_BIND_TECHNICAL_ERROR_DESCRIPTION',
    actions: [TryAgain],
  },
  OVERBOUND: {
    headingKey: 'DUV2_TSUPIS_BIND_OVERBOUND_ERROR_TITLE',
    textKey: 'DUV2_TSUPIS_BIND_OVERBOUND_ERROR_DESCRIPTION',
    actions: [GoToSupport],
  },
  ALREADY_BOUND: {
    headingKey: 'DUV2_TSUPIS_BIND_ALREADY_BOUND_ERROR_TITLE',
    textKey: 'DUV2_TSUPIS_BIND_ALREADY_BOUND_ERROR_DESCRIPTION',
    actions: [GoToSupport],
  },
  INCORRECT_PERSONAL_DATA: {
    headingKey: 'DUV2_TSUPIS_BIND_UNKNOWN_CUSTOMER_ERROR_TITLE',
    textKey: 'DUV2_TSUPIS_BIND_UNKNOWN_CUSTOMER_ERROR_DESCRIPTION',
    actions: [GoToSupport, ChangePersonalData],
  },
  LOCKED_CUSTOMER: {
    headingKey: 'DUV2_TSUPIS_BIND_LOCKED_CUSTOMER_ERROR_TITLE',
    textKey: 'DUV2_TSUPIS_BIND_LOCKED_CUSTOMER_ERROR_DESCRIPTION',
    actions: [GoToTsupis],
  },
  INTERNAL: {
    headingKey: 'DUV2_TSUPIS_BIND_INTERNAL_ERROR_TITLE',
    textKey: 'DUV2_TSUPIS_BIND_INTERNAL_ERROR_DESCRIPTION',
    actions: [TryAgain, GoToSupport],
  },
  TIMEOUT: {
    headingKey: 'DUV2_TSUPIS_TIMEOUT_ERROR_TITLE',
    textKey: 'DUV2_TSUPIS_TIMEOUT_ERROR_DESCRIPTION',
    actions: [TryAgain],
  },
}

/** A binding that failed for no known reason counts as a technical error, so that it can be tried again. */
export function describeBindError(error: BindPhoneError | null | undefined): BindErrorView {
  // The check with "in" works at run time, for values that the type does not know. So null,
  // undefined and an unlisted code such as 'OTHER' give TECHNICAL with TryAgain, while OVERBOUND
  // gives its own view with GoToSupport.
  return error && error in views ? views[error] : views.TECHNICAL
}
