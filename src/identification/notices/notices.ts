import { RouteName } from '@/core/routing'
import { AlertKind, IconName } from '@/ui-kit/enums'
import type { IdentificationNotificationStatus } from '../state/enums'

/** One notice, ready to be drawn as a snack bar or a panel. */
export interface IdentificationNotification {
  /** Picks the matching label of the status page's CMS text. */
  cssModifier: string
  kind: AlertKind
  text: string
  actionButtonLabel: string
  iconProperties: { name: IconName }
  callBack: () => void
}

interface NoticeRecipe extends Pick<IdentificationNotification, 'cssModifier' | 'kind'> {
  textKey: string
  labelKey: string
  icon: IconName
  /** Where the status page leads, when that is not where the snack bar leads. */
  routeOfFullPanel?: RouteName
}

export const noticeRecipes: Partial<Record<IdentificationNotificationStatus, NoticeRecipe>> = {
  CLIENT_BLOCKED: {
    cssModifier: 'rejected',
    kind: AlertKind.ERROR,
    textKey: 'DUV2_NOTIFICATION_IDENTIFICATION_BLOCKED_BY_TSUPIS_TEXT',
    labelKey: 'JS_SIDENT_DETAILS_LABEL',
    icon: IconName.ATTENTION,
    routeOfFullPanel: RouteName.IDENTIFICATION,
  },
  REJECTED: {
    cssModifier: 'rejected',
    kind: AlertKind.ERROR,
    textKey: 'JS_SIDENT_FORM_IS_SUBMITTED_REJECTED_BY_SUPPORT',
    labelKey: 'JS_SIDENT_DETAILS_LABEL',
    icon: IconName.ATTENTION,
    routeOfFullPanel: RouteName.IDENTIFICATION,
  },
  IDENTIFICATION_REQUIRED: {
    cssModifier: 'not-submitted',
    kind: AlertKind.WARNING,
    textKey: 'DUV2_NOTIFICATION_IDENTIFICATION_PASS_TEXT',
    labelKey: 'DUV2_NOTIFICATION_IDENTIFICATION_PASS_ACTION_LABEL',
    icon: IconName.ATTENTION,
  },
  REMOVED_ACCOUNT: {
    cssModifier: 'not-submitted',
    kind: AlertKind.WARNING,
    textKey: 'DUV2_NOTIFICATION_IDENTIFICATION_REMOVED_ACCOUNT',
    labelKey: 'DUV2_NOTIFICATION_IDENTIFICATION_REMOVED_ACCOUNT_ACTION_LABEL',
    icon: IconName.ATTENTION,
  },
  FORM_IS_SUBMITTED: {
    cssModifier: 'is-submitted',
    kind: AlertKind.DEFAULT,
    textKey: 'JS_SIDENT_FORM_IS_SUBMITTED_NEW',
    labelKey: 'JS_SIDENT_DETAILS_LABEL',
    icon: IconName.ATTENTION,
  },
  RESUBMIT_DOCUMENTS_REQUIRED: {
    cssModifier: 'documents-requested',
    kind: AlertKind.WARNING,
    textKey: 'DUV2_NOTIFICATION_SEND_DOCUMENTS_TEXT',
    labelKey: 'DUV2_LABEL_SEND_DOCUMENTS',
    icon: IconName.ATTENTION,
    routeOfFullPanel: RouteName.CUSTOMER_VERIFICATION,
  },
  CALL_REQUIRED: {
    cssModifier: 'waiting-call',
    kind: AlertKind.WARNING,
    textKey: 'JS_SIDENT_FORM_IS_SUBMITTED_WAITING_CALL',
    labelKey: 'JS_SIDENT_DETAILS_LABEL',
    icon: IconName.VIDEO_CALL,
  },
  ON_REVIEW: {
    cssModifier: 'suspended',
    kind: AlertKind.DEFAULT,
    textKey: 'DUV2_NOTIFICATION_IDENTIFICATION_ON_REVIEW_TEXT',
    labelKey: 'JS_SIDENT_DETAILS_LABEL',
    icon: IconName.CHECK_FILLED,
  },
  APPROVED: {
    cssModifier: 'approved',
    kind: AlertKind.SUCCESS,
    textKey: 'JS_SIDENT_FORM_IS_SUBMITTED_APPROVED_BY_SUPPORT',
    labelKey: 'JS_SIDENT_DETAILS_LABEL',
    icon: IconName.CHECK_FILLED,
  },
  IDENTIFICATION_IS_NOT_COMPLETE: {
    cssModifier: 'cannot-gamble',
    kind: AlertKind.WARNING,
    textKey: 'DUV2_NOTIFICATION_IDENTIFICATION_NEED_TO_COMPLETE',
    labelKey: 'JS_SIDENT_DETAILS_LABEL',
    icon: IconName.CHECK_FILLED,
  },
  IDENTIFICATION_IS_COMPLETE: {
    cssModifier: 'can-gamble',
    kind: AlertKind.SUCCESS,
    textKey: 'JS_SIDENT_ALREADY_IDENTIFIED_CAN_GAMBLE',
    labelKey: 'DUV2_DEPOSIT_FUNDS',
    icon: IconName.CHECK_FILLED,
  },
}
