/*
 * Builds the words of the question from the preview: the title is fixed, and the refuse type picks
 * the sentence that names the loss. Nothing is requested or stored here, and `Words` brings both
 * the translation and the money format.
 */
import { BonusRefuseType, type RefusedBonus } from '@/api'
import type { Words } from './words'

/** Title and text of the question before a bonus is refused, from the server's preview of what that costs. */
export function getRefuseTranslations(preview: RefusedBonus, words: Words) {
  return {
    title: words.$t('DUV2_BCAMPAIGN_OPT_OUT_CONFIRMATION_TITLE'),
    confirmMessage: describeCost(preview, words),
  }
}

function describeCost(preview: RefusedBonus, { $t, money }: Words): string {
  switch (preview.refuseType) {
    case BonusRefuseType.ONLY_WRITEOFF:
      return $t('DUV2_BCAMPAIGN_OPT_OUT_FREEBET_WRITEOFF', { amount: money(preview.writeOffAmount) })
    case BonusRefuseType.WRITEOFF_AND_DEPOSIT_RETURN:
      return $t('DUV2_BCAMPAIGN_OPT_OUT_WRITEOFF_AND_DEPOSIT_RETURN', {
        depositAmount: money(preview.returnDepositAmount),
        writeOffAmount: money(preview.writeOffAmount),
      })
    case BonusRefuseType.FREEBET_CANCEL:
      return $t('DUV2_BCAMPAIGN_OPT_OUT_FREEBET_CANCEL', { amount: money(preview.freebetAmount) })
    case BonusRefuseType.FREESPIN_CANCEL:
      // A number of spins, so it does not go through `money`, and an absent count has to become 0
      // here.
      return $t('DUV2_BCAMPAIGN_OPT_OUT_FREESPIN_CANCEL', { amount: preview.freespinCount ?? 0 })
    default:
      // Any other type gets a sentence without an amount.
      return $t('DUV2_BCAMPAIGN_OPT_OUT_NONE')
  }
}
