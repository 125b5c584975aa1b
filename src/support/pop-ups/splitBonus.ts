import type { BonusActivationNotification } from '@/api'

export type BonusAmounts = Pick<BonusActivationNotification, 'amount' | 'depositAmount' | 'depositTransferAmount'>

/** Where a deposit and its bonus have gone: part of the deposit may have moved to the bonus balance. */
export function splitBonus(notice: BonusAmounts) {
  const depositAmount = notice.depositAmount ?? 0
  const bonusAmount = notice.amount ?? 0
  const moved = notice.depositTransferAmount ?? 0
  return {
    depositAmount,
    bonusAmount,
    mainBalance: depositAmount === 0 ? 0 : depositAmount - moved,
    bonusBalance: bonusAmount + moved,
  }
}
