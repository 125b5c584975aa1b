import { logger } from '@/core/logging'
import { getPhonePlugins, inTime, reasonText } from '@/device/plugins'

export enum PushNotificationPermission {
  ASK = 'ASK',
  DENIED = 'DENIED',
  GRANTED = 'GRANTED',
}

const permissions = {
  ask: PushNotificationPermission.ASK,
  denied: PushNotificationPermission.DENIED,
  granted: PushNotificationPermission.GRANTED,
}

export async function isFirebasePushNotificationsSupported(): Promise<boolean> {
  try {
    return (await inTime(getPhonePlugins().messaging?.isSupported())) ?? false
  } catch {
    return false
  }
}

export async function getFirebasePushNotificationsPermission(): Promise<PushNotificationPermission> {
  try {
    const permission = await inTime(getPhonePlugins().messaging?.getPermission())
    return (permission && permissions[permission]) ?? PushNotificationPermission.DENIED
  } catch {
    return PushNotificationPermission.DENIED
  }
}

/** True when the customer has agreed. */
export async function requestFirebasePushNotificationsPermission(): Promise<boolean> {
  try {
    return (await getPhonePlugins().messaging?.requestPermission({ forceShow: true })) === 'OK'
  } catch (error) {
    // A phone without the messaging service is no fault of ours.
    if (reasonText(error) !== 'MISSING_INSTANCEID_SERVICE') {
      logger.warn('[PushNotifications]: Failed to ask for the permission', error)
    }
    return false
  }
}

export interface PushSettingsQuestion {
  message: string
  title: string
  buttons: { accept: string; cancel: string }
}

let ask: ((question: PushSettingsQuestion) => Promise<boolean>) | undefined

/** Dialogs belong to the application; it shows the question and tells whether the customer has agreed. */
export function providePushSettingsDialog(dialog: typeof ask): void {
  ask = dialog
}

/** Offers the way to the phone's notification settings. Resolves when the customer has answered. */
export async function openFirebasePushNotificationSettings(question: PushSettingsQuestion): Promise<void> {
  if (!(await ask?.(question))) return
  try {
    await getPhonePlugins().settings?.open('notifications')
  } catch (error) {
    logger.warn('[PushNotifications]: Failed to open the settings', error)
  }
}
