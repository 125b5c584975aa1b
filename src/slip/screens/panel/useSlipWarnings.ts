/*
 * Turns the warnings that wait in the slip's store into dialogs. A watcher empties the store's
 * queue at set-up and again whenever `waitingWarnings` changes, and `show` picks the texts of each
 * warning by its type. Plain alerts need no answer and share one dialog id. A lost connection asks
 * a question instead, and the answer goes back to the store as a retry or a cancellation.
 */
import { useI18n } from '@/core/app/i18n'
import { askAnywhere, DialogAction, PresetName, useDialogsStore } from '@/core/app/ui-state/dialogs'
import type { SlipWarning } from '@/core/bus'
import { StringUtils } from '@/core/utils/text'
import { ButtonKind, ModalWidth } from '@/ui-kit/enums'
import { watch } from 'vue'
import { SlipModalWarningType } from '../../enums'
import { useSlipStore } from '../../slip.store'

/** Warnings that queue up behind each other leave together. */
const DIALOG_ID = 'slipWarning'

/** Answers the warnings of the slip's store with dialogs. */
export function useSlipWarnings(): void {
  const slip = useSlipStore()
  const { $t } = useI18n()
  const { showDialog } = useDialogsStore()

  function warn(title: string, confirmMessage: string) {
    showDialog({ id: DIALOG_ID, presetName: PresetName.ALERT_WARNING, options: { title, confirmMessage } })
  }

  async function offerRetry(): Promise<void> {
    const answer = await askAnywhere({
      presetName: PresetName.CONFIRM,
      options: {
        width: ModalWidth.SMALL,
        title: $t('DUV2_CONNECTION_ERROR_CAPTION'),
        confirmMessage: $t('DUV2_CONNECTION_ERROR_DESCRIPTION'),
        buttons: [
          { label: $t('DUV2_CONNECTION_ERROR_RETRY') },
          { label: $t('DUV2_CLOSE_CUSTOMER_NOTIFICATION'), kind: ButtonKind.TRANSPARENT },
        ],
      },
    })
    // Only a confirmation sends the addition again, and any other answer gives it up. With no
    // answer at all neither call is made, so the addition is left as it stands.
    if (answer === DialogAction.CONFIRM) await slip.syncAddedSlipItems()
    else if (answer) slip.cancelSlipAdding()
  }

  function explainRefusedFreeBet() {
    showDialog({
      presetName: PresetName.ALERT_WARNING,
      options: {
        title: $t('DUV2_FREE_BET_IS_NOT_ACCEPTED'),
        // The text puts the key into the URL of a link.
        confirmMessage: $t('DUV2_FREEBET_NOT_ACCEPTED', { cmsKey: encodeURIComponent(slip.selectedFreeBetTermKey) }),
      },
    })
  }

  function show({ type, caption, message = '' }: SlipWarning) {
    // A dialog's text is markup, the server's message is not.
    const serverText = StringUtils.escapeSpecialCharacters(message)
    switch (type) {
      case SlipModalWarningType.SLIP_LIMIT_REACHED:
        return warn(
          $t('DUV2_SLIP_ENTRY_LIMIT_REACHED_CAPTION'),
          $t('DUV2_SLIP_ENTRY_LIMIT_REACHED_DESCRIPTION', { count: String(slip.maxSlipSize) }),
        )
      case SlipModalWarningType.MARKET_STATUS_LIMIT:
        return warn($t('DUV2_MARKET_LIMIT_CAPTION'), $t('DUV2_MARKET_LIMIT_DESCRIPTION'))
      case SlipModalWarningType.MARKET_STATUS_DUPLICATE:
        return warn($t('DUV2_SLIP_UNABLE_TO_ADD'), serverText)
      case SlipModalWarningType.GENERIC_WARNING:
        return warn(caption || $t('DUV2_SLIP_UNABLE_TO_ADD'), serverText)
      case SlipModalWarningType.CONNECTION_ERROR:
        // Not awaited, so the warnings behind this one are shown without waiting for the
        // customer's choice.
        return void offerRetry()
      case SlipModalWarningType.FREEBET_VALIDATION_ERROR:
        return explainRefusedFreeBet()
    }
  }

  function showWaiting() {
    for (const warning of slip.takeWarnings()) show(warning)
  }

  // `immediate` picks up warnings that were queued before the set-up, and `sync` shows a new one
  // within the change itself instead of at the next flush.
  watch(() => slip.waitingWarnings, showWaiting, { immediate: true, flush: 'sync' })
}
