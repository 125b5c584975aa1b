import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { DialogAction, PresetName, useDialogs } from '@/core/app/ui-state/dialogs'
import { isCookiesDisabled } from '@/core/utils/dom'
import { onMounted } from 'vue'

/** Without cookies the server knows no session, so a page that begins one tells the customer and closes. */
export function useDisableCookiesGuard(): void {
  const { $t } = useI18n()
  const { showDialog } = useDialogs()
  const router = useAppRouter()

  onMounted(() => {
    if (!isCookiesDisabled()) return
    const { subscribe } = showDialog({
      presetName: PresetName.ALERT_WARNING,
      options: {
        title: $t('DUV2_COOKIES_DISABLED_CAPTION'),
        confirmMessage: $t('DUV2_COOKIES_DISABLED_DESCRIPTION'),
      },
    })
    subscribe({ [DialogAction.MODAL_CLOSE]: () => router.back() })
  })
}
