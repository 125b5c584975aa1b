import type { ReferralReward, ReferralRewardLevel } from '@/api'
import type { Translate } from '@/core/app/i18n'
import { PluralForm } from '@/core/utils/text'

export type FormatMoney = (amount: number) => string

export interface ReferralRewardRow {
  deposit: string
  reward: string
}

/** The server sends some amounts as strings, and some not at all. */
export const toAmount = (value: unknown): number => Number(value) || 0

export function getReferralRewardTitle(reward: ReferralReward, $t: Translate, locale: string): string {
  const { rewardType } = reward
  if (rewardType !== 'FREESPIN' && rewardType !== 'FREEBET') return ''
  const count = reward.count ?? 0
  if (count === 0) return '0'
  const getForm = (form: string) => $t(`DUV2_BONUSES_COMPLEX_${rewardType}_${form}_TITLE`, { count: String(count) })
  return PluralForm.plural([getForm('ONE'), getForm('TWO'), getForm('MANY')], count, locale)
}

/** What the invited friend gets: one row for each reward of each level. */
export function formatReferralRewardRows(
  levels: readonly ReferralRewardLevel[] | null | undefined,
  $t: Translate,
  formatMoney: FormatMoney,
  locale: string,
): ReferralRewardRow[] {
  return (levels ?? []).flatMap(({ depositAmount, rewardAmount }) => {
    const deposit = $t('DUV2_REFFERAL_PROGRAM_DEPOSIT_FROM', { count: formatMoney(toAmount(depositAmount)) })
    // A single reward may come without a list around it.
    const rewards = [rewardAmount?.referralReward ?? []].flat()
    return rewards.map((reward) => ({ deposit, reward: getReferralRewardTitle(reward, $t, locale) }))
  })
}
