/*
 * Builds a function that opens a success or warning dialog for a finished sale, with the name of
 * the bet above the payout or the reason.
 */
import { useEarlyTexts } from '@/core/app/composables/useEarlyTexts'
import { useI18n } from '@/core/app/i18n'
import { PresetName, useDialogs } from '@/core/app/ui-state/dialogs'
import { StringUtils } from '@/core/utils/text'
import { useFormatMoney } from '@/customer/session'
import type { SaleResult } from './sale'

/** Tells how a sale has ended whose bet the customer has left meanwhile. */
export function useUnseenResult() {
  const { $t } = useI18n()
  const { showDialog } = useDialogs()
  const formatMoney = useFormatMoney()
  useEarlyTexts(
    'DUV2_BETDET_CASHOUT_SUCCESS',
    'DUV2_SLIP_BET_CASHOUT',
    'DUV2_STAKE_CASHOUT_CHANGE',
    'JSPBET_BETDET_CASHOUT_IMPOSSIBLE',
  )

  function explain({ payout, newAmount, msg }: SaleResult): string {
    if (payout !== null) return formatMoney(payout)
    // The server's own message goes first; an empty one gives way to a text chosen by whether a
    // new amount came.
    return msg || $t(newAmount ? 'DUV2_STAKE_CASHOUT_CHANGE' : 'JSPBET_BETDET_CASHOUT_IMPOSSIBLE')
  }

  return function tellUnseenResult(betName: string, result: SaleResult): void {
    const isSold = result.payout !== null
    // Each part is escaped before joining, so the line break is the only markup in the dialog. An
    // empty bet name leaves no blank line.
    const text = [betName, explain(result)].filter(Boolean).map(StringUtils.escapeSpecialCharacters).join('<br>')
    showDialog({
      presetName: isSold ? PresetName.ALERT_SUCCESS : PresetName.ALERT_WARNING,
      options: { title: $t(isSold ? 'DUV2_BETDET_CASHOUT_SUCCESS' : 'DUV2_SLIP_BET_CASHOUT'), confirmMessage: text },
    })
  }
}
