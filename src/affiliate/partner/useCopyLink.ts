/*
 * Hands a link to the clipboard together with a notification, whose text is translated anew at
 * each copy.
 */
import { useI18n } from '@/core/app/i18n'
import { useCopyToClipboard } from '@/core/app/ui-state/dialogs'

export function useCopyLink(): (link: string) => Promise<void> {
  const { $t } = useI18n()
  const { copy } = useCopyToClipboard()
  return (link) => copy({ data: link, notificationText: $t('DUV2_LINK_HAS_BEEN_COPIED'), isProfileModalTooltip: false })
}
