import { openWindow } from '@/core/utils/dom'
import { getNativeAppConfig } from '@/device/plugins'

export function openPaymentCentreSite(): void {
  openWindow(getNativeAppConfig().paymentCentreSiteUrl)
}
