import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { PresetName, useAsk } from '@/core/app/ui-state/dialogs'
import { isCookiesDisabled } from '@/core/utils/dom'
import { onMounted } from 'vue'

/** Without cookies the server knows no session, so a page that begins one tells the customer and closes. */
export function useDisableCookiesGuard(): void {
  const { $t } = useI18n()
  const ask = useAsk()
  const router = useAppRouter()

  onMounted(async () => {
    if (!isCookiesDisabled()) return
    const answer = await ask({
      presetName: PresetName.ALERT_WARNING,
      options: {
        title: $t('DUV2_COOKIES_DISABLED_CAPTION'),
        confirmMessage: $t('DUV2_COOKIES_DISABLED_DESCRIPTION'),
      },
    })
    if (answer) router.back()
  })
}
