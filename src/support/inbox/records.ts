/*
 * Converts operators' messages and notices into the one form that the inbox shows. Each key is
 * made from id and source together, since the two sources number their entries independently of
 * each other's type.
 */
import { FrontNotificationDisplayType, type AlcrNotification, type OperatorMessage } from '@/api'
import {
  CustomerNotificationSource,
  keyOf,
  toButton,
  toTime,
  type CustomerNotificationMessage,
} from '../notifications/CustomerNotificationMessage'

export enum OperatorMessageStatus {
  UNREAD = 0,
  READ = 1,
}

/**
 * Any status but `READ` counts as unread here, and a missing title or text becomes an empty
 * string.
 */
export function fromOperatorMessage(message: OperatorMessage): CustomerNotificationMessage {
  const ref = { id: message.id, source: CustomerNotificationSource.CMS }
  return {
    ...ref,
    key: keyOf(ref),
    title: message.title ?? '',
    message: message.message ?? '',
    createdAt: message.timestampCreation,
    isRead: message.status === OperatorMessageStatus.READ,
    isModal: false,
  }
}

/**
 * Every display type other than `SILENT` makes the message modal, a missing one included.
 */
export function fromNotice(notice: AlcrNotification): CustomerNotificationMessage {
  const ref = { id: notice.id, source: CustomerNotificationSource.ALCR }
  return {
    ...ref,
    key: keyOf(ref),
    title: notice.title ?? '',
    message: notice.message ?? '',
    createdAt: toTime(notice.timestamp),
    isRead: notice.isRead,
    isModal: notice.displayType !== FrontNotificationDisplayType.SILENT,
    image: notice.imageUrl ?? undefined,
    button: toButton(notice.ctaButtonText, notice.ctaButtonLink),
  }
}
