/*
 * Turns a bonus into the figures, texts and links of its card, from the arguments alone. A general
 * card has two columns or, where `generalColumns` returns undefined, the single figure of
 * `generalAmount`, on which the columns build too. The step matters throughout: past the
 * requirements a freebet bonus shows what was won instead of what was offered, and a deposit joins
 * the progress rows.
 */
import {
  AvailableBonusType,
  BonusRequirementType,
  CustomerBonusStep,
  RequirementValueType,
  type CustomerBonus,
  type CustomerBonusRequirement,
} from '@/api'
import { RouteName } from '@/core/routing'
import type { RouteLocationRaw } from 'vue-router'
import type { Words } from '../../shared/words'

const { BONUS_AMOUNT, MAX_BONUS_AMOUNT, FREEBET, FREESPIN } = AvailableBonusType
const { DEPOSIT, CLOSE_ACTIVE_BONUS } = BonusRequirementType

/** Why a card has no buttons, as the analytics name it. */
export enum BonusCardStatus {
  COMPLETE_ACTIVE_COMPAIGN = 'completeActiveCampaign',
  FREEBET_IN_PLAY = 'freebetInPlay',
}

export interface CardStatus {
  text: string
  status: BonusCardStatus
}

export interface CardColumns {
  titleLeft: string
  valueLeft: string
  badgeCountLeft?: number
  titleRight: string
  valueRight: string
}

export interface ProgressRow {
  stepName: string
  /** In percent. */
  value: number
  current: string
  total: string
  expirationDate?: number | undefined
}

export const isAtRequirements = ({ step }: CustomerBonus) => step === CustomerBonusStep.REQUIREMENTS

/**
 * Gives the first requirement of the type, or undefined, also when the list is null. It ignores
 * `satisfied`, which callers test themselves.
 */
export function findRequirement({ requirements }: CustomerBonus, type: BonusRequirementType) {
  return requirements?.find((requirement) => requirement.type === type)
}

export function offeredBonusAmount(bonus: CustomerBonus): number {
  const amounts = {
    [FREEBET]: bonus.freebet?.amount,
    [MAX_BONUS_AMOUNT]: bonus.maxBonusAmount,
    [BONUS_AMOUNT]: bonus.bonusAmount,
    [FREESPIN]: bonus.freespin?.nominal,
  }
  // No type and no amount for the type both end as 0.
  return (bonus.availableBonusType && amounts[bonus.availableBonusType]) ?? 0
}

export function bonusTermsLink({ categoryId, actionUrl, termsKey }: CustomerBonus): RouteLocationRaw | undefined {
  // The route needs both parameters; with one of them missing the link falls back to the terms,
  // and without a key there is none.
  if (categoryId && actionUrl) {
    return { name: RouteName.PROMOTION_DETAILS, params: { categoryId, actionUrl }, query: { scrollToTerms: 'true' } }
  }
  return termsKey ? { name: RouteName.CMS_PROMO_TERMS, params: { cmsKey: termsKey } } : undefined
}

/** What the frame of every card is told. */
export function cardFrame(bonus: CustomerBonus) {
  return {
    bonusTitle: bonus.campaignName ?? '',
    termsLink: bonusTermsLink(bonus),
    stepNumber: bonus.stepNumber ?? undefined,
    stepCount: bonus.stepCount ?? 0,
  }
}

/** A complex bonus shows no step while its card offers the choice. */
export function generalFrame(bonus: CustomerBonus) {
  // Spreading undefined adds nothing, so a count of 3 becomes 0 only where the COMPLEX requirement
  // is found.
  return { ...cardFrame(bonus), ...(findRequirement(bonus, BonusRequirementType.COMPLEX) && { stepCount: 0 }) }
}

export function requiredValueText({ requiredValue, valueType }: CustomerBonusRequirement, { money }: Words): string {
  // Money is formatted even when the value is null, a count is passed on as it came, and other
  // value types give an empty text.
  if (valueType === RequirementValueType.MONEY) return money(requiredValue)
  return valueType === RequirementValueType.COUNT ? (requiredValue ?? '') : ''
}

/**
 * Missing numbers read as 0, so 1 of an unknown total is 1/0.
 */
const ratio = (part: number | null | undefined, whole: number | null | undefined) => `${part ?? 0}/${whole ?? 0}`
const isWonFreebet = (bonus: CustomerBonus) => !isAtRequirements(bonus) && bonus.availableBonusType === FREEBET

const amountTitles = {
  [FREEBET]: 'DUV2_BONUSES_FREEBET_AMOUNT',
  [MAX_BONUS_AMOUNT]: 'DUV2_BONUSES_MAX_BONUS_AMOUNT',
  [BONUS_AMOUNT]: 'DUV2_BONUSES_AMOUNT',
  [FREESPIN]: 'DUV2_BONUSES_NOMINAL',
}

/** The one figure of a general card without columns. */
export function generalAmount(bonus: CustomerBonus, { $t, money }: Words): { title: string; text: string } {
  const { transferAmount, bonusAmount, maxBonusAmount, availableBonusType: type } = bonus
  const titleKey = transferAmount ? 'DUV2_BONUSES_AMOUNT' : type && amountTitles[type]
  // The chain uses `||` so that 0 moves on as null does: a transfer of 0, a bonus of 0 and a
  // maximum of 70 give 70.
  return {
    title: titleKey ? $t(titleKey) : '',
    text: money(isWonFreebet(bonus) ? transferAmount || bonusAmount || maxBonusAmount : offeredBonusAmount(bonus)),
  }
}

export function generalColumns(bonus: CustomerBonus, words: Words): CardColumns | undefined {
  const { $t } = words
  const { availableBonusType: type, freebet, freespin, bonusNumber, maxBonusCount } = bonus
  const { title, text } = generalAmount(bonus, words)
  const titleRight = $t('DUV2_BONUSES_FREEBET_AVAILABLE')

  // Has to precede the test for FREEBET below, which a won freebet would also pass.
  if (isWonFreebet(bonus)) return undefined
  if (type === FREESPIN) {
    // Used spins give a ratio such as 2/10. Before the first one only the number of spins is
    // shown, taken from `count` when the total is 0 or missing.
    const spins = freespin?.usedCount
      ? ratio(freespin.usedCount, freespin.totalCount)
      : String(freespin?.totalCount || freespin?.count || 0)
    return { titleLeft: $t('DUV2_BONUSES_FREESPIN'), valueLeft: spins, titleRight: title, valueRight: text }
  }
  if (type === FREEBET) {
    const valueRight = ratio(freebet?.totalActivated, freebet?.totalAvailable || maxBonusCount)
    return { titleLeft: title, valueLeft: text, titleRight, valueRight }
  }
  // For the remaining types the mere presence of freebet data, even an empty object, brings the
  // columns.
  if (!freebet) return undefined
  const titleLeft = $t('DUV2_BONUSES_FREEBET_AMOUNT')
  return { titleLeft, valueLeft: text, titleRight, valueRight: ratio(bonusNumber, maxBonusCount) }
}

export function freebetColumns(bonus: CustomerBonus, { $t, money }: Words): CardColumns {
  const { transferAmount, bonusNumber, maxBonusCount } = bonus
  // A ratio needs a maximum, so without one the transfer is shown even when it is 0. With a
  // maximum of 3, a transfer of 40 shows 40, while a transfer of 0 for bonus number 1 shows 1/3.
  const showsTransfer = Boolean(transferAmount) || !maxBonusCount
  return {
    titleLeft: $t('DUV2_BONUSES_FREEBET_AMOUNT'),
    valueLeft: money(offeredBonusAmount(bonus)),
    badgeCountLeft: bonus.freebet?.totalAvailable ?? 0,
    titleRight: $t(showsTransfer ? 'DUV2_BONUS_BALANCE_AVAILABLE_BONUS_TITLE' : 'DUV2_BONUSES_FREEBET_AVAILABLE'),
    valueRight: showsTransfer ? money(transferAmount) : ratio(bonusNumber, maxBonusCount),
  }
}

/** Beside a button to refuse, the deposit button has no room for the amount; this line names it. */
export function depositLine(bonus: CustomerBonus, words: Words): string | undefined {
  const deposit = findRequirement(bonus, DEPOSIT)
  // The counterpart of the label in `mainButton`, which names the amount when the bonus cannot be
  // refused. `Number` also turns away null, '0' and text that is no number.
  if (!deposit || !isAtRequirements(bonus) || !bonus.refuseAvailable || !Number(deposit.requiredValue)) return undefined
  return words.$t('DUV2_BONUSES_MAKE_DEPOSIT_FROM', { amount: requiredValueText(deposit, words) })
}

/** The last row carries the countdown. */
export function progressRows(bonus: CustomerBonus, { $t, money }: Words): ProgressRow[] {
  const requirements = bonus.requirements ?? []
  // Hidden only when it stands alone; beside other requirements it is treated like them.
  if (requirements.length === 1 && findRequirement(bonus, CLOSE_ACTIVE_BONUS)) return []

  const rows = requirements.flatMap(({ type, name, currentValue, requiredValue, valueType, progressBarValue }) => {
    // The values are strings, so '0' counts as present and 0 of 500 gets a row, while null or an
    // empty string gives none.
    if ((type === DEPOSIT && isAtRequirements(bonus)) || !currentValue || !requiredValue) return []
    const total =
      valueType === RequirementValueType.COUNT
        ? $t('DUV2_BONUS_WIDGET_BETS_REMAINING_COUNT', { betsTotal: requiredValue })
        : money(requiredValue)
    return { stepName: name ?? '', value: progressBarValue ?? 0, current: currentValue, total }
  })
  const expirationDate = bonus.availableBefore ?? undefined
  // The index refers to the rows that are left, so the countdown appears even when the last
  // requirement gave no row.
  return rows.map((row, index) => (index === rows.length - 1 ? { ...row, expirationDate } : row))
}

export function freebetStatus({ freebet }: CustomerBonus, { $t }: Words): CardStatus | undefined {
  if (!freebet?.totalActivated) return undefined
  return { text: $t('DUV2_BONUSES_FREEBET_IN_PROGRESS'), status: BonusCardStatus.FREEBET_IN_PLAY }
}

export function generalStatus(bonus: CustomerBonus, words: Words): CardStatus | undefined {
  const text = findRequirement(bonus, CLOSE_ACTIVE_BONUS)?.name
  // A freebet in play goes first, and a requirement without a name gives no status.
  return freebetStatus(bonus, words) ?? (text ? { text, status: BonusCardStatus.COMPLETE_ACTIVE_COMPAIGN } : undefined)
}
