import { useI18n } from '@/core/app/i18n'
import { logger } from '@/core/logging'
import { copyToClipboard } from '@/device/phone'
import { useTooltipStore } from './tooltip.store'

export interface CopyOptions {
  data?: string | undefined
  /** Confirms the copy in place of the usual text. */
  notificationText?: string | undefined
  isProfileModalTooltip?: boolean | undefined
}

export function useCopyToClipboard() {
  const { $t } = useI18n()

  /** Never fails: without a confirmation nothing has been copied. */
  async function copy(options: CopyOptions): Promise<void> {
    try {
      await copyToClipboard(options.data ?? '')
    } catch (error) {
      logger.warn('Failed to copy text to clipboard', error)
      return
    }
    useTooltipStore().showTooltip({ ...options, notificationText: options.notificationText ?? $t('DUV2_COPY_TEXT') })
  }

  return { copy }
}
