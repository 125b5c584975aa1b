import { useI18n } from '@/core/app/i18n'
import { AnalyticsModalType, useConfirm } from '@/core/app/ui-state/dialogs'
import { ButtonKind, IconSize, ModalWidth } from '@/ui-kit/enums'

/** The question before a step that cannot be taken back at once; tells whether the customer has confirmed it. */
export function useRestrictionQuestion(): (confirmMessage: string) => Promise<boolean> {
  const { $t } = useI18n()
  const confirm = useConfirm()

  return (confirmMessage) =>
    confirm({
      width: ModalWidth.SMALL,
      analyticsModalType: AnalyticsModalType.WARNING,
      iconSize: IconSize.SIZE_60,
      title: $t('JS_SELF_EXCLUSION_CONFIRM_TITLE'),
      confirmMessage,
      buttons: [{ label: $t('JSP_CCGATEWAY_BTN_CONFIRM'), kind: ButtonKind.RED }],
    })
}
