import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { DialogAction, PresetName, useDialogs, usePageDialog, type DialogHandle } from '@/core/app/ui-state/dialogs'
import { RouteName } from '@/core/routing'
import { tellOutcome, useVisit } from '@/customer/session'
import { IconKind, IconName } from '@/ui-kit/enums'
import { reloadAccount } from '../shared/reloadAccount'
import { useLoyaltyShopStore } from './loyaltyShop.store'
import { reportShopClick } from './reportShopClick'

/** Buys the offer of the page, and tells how that has ended. */
export function useShopOrder(getOfferId: () => number): () => Promise<void> {
  const { $t } = useI18n()
  const router = useAppRouter()
  const shop = useLoyaltyShopStore()
  const showPageDialog = usePageDialog()
  const rememberVisit = useVisit(getOfferId)

  /** The success dialog takes a moment to appear, and until then a second tap would still reach the button. */
  let isBought = false

  function showSuccess(): DialogHandle {
    isBought = true
    const dialog = showPageDialog({
      presetName: PresetName.CONFIRM,
      options: {
        title: $t('DUV2_SHOP_CONFIRM_TITLE'),
        confirmMessage: $t('DUV2_ZARUVEZI_MSG'),
        fullHeight: true,
        iconName: IconName.CHECK_OUTLINE,
        iconKind: IconKind.SUCCESS,
        buttons: [
          { label: $t('DUV2_BONUSES_PLAY_BUTTON') },
          { label: $t('DUV2_BACK_TO_SHOP'), action: DialogAction.ADDITIONAL_BUTTON },
        ],
      },
    })
    void dialog.promise.finally(() => (isBought = false))
    dialog.subscribe({
      // The dialog covers the offer until the home page is there.
      [DialogAction.CONFIRM]() {
        void router.push({ name: RouteName.HOME }).finally(() => useDialogs().closeDialog(dialog.id))
        return false
      },
      [DialogAction.MODAL_CLOSE]: () => reportShopClick('close_successScreen'),
      [DialogAction.ADDITIONAL_BUTTON]() {
        router.back({ name: RouteName.LOYALTY_PROGRAM })
        reportShopClick('returnToShop_successScreen')
      },
    })
    return dialog
  }

  /** Without the ways on, which start from the offer's page. */
  function showSuccessElsewhere(): DialogHandle {
    const options = { title: $t('DUV2_SHOP_CONFIRM_TITLE'), confirmMessage: $t('DUV2_ZARUVEZI_MSG') }
    return useDialogs().showDialog({ presetName: PresetName.ALERT_SUCCESS, options })
  }

  return async () => {
    if (isBought) return
    const isSameVisit = rememberVisit()
    reportShopClick('buy')
    await tellOutcome(() => shop.doCustomerOrder({ orderId: getOfferId() }), {
      showDone(isSent) {
        if (!isSent) return undefined
        return isSameVisit() ? showSuccess() : showSuccessElsewhere()
      },
      reload: reloadAccount,
    })
  }
}
