/*
 * Chooses the buttons of a bonus card from its requirements, freebet and transfer amount, and lays
 * loading and disabled states over them. The choosing functions build plain lists from their
 * arguments alone; `withStates` then compares each button with the one the page is serving. An id
 * and the key of the bonus together identify that button.
 */
import { BonusAvailabilityState, BonusRequirementType, type CustomerBonus } from '@/api'
import type { VButtonProps } from '@/ui-kit/base/VButtonProps'
import { ButtonKind, IconName } from '@/ui-kit/enums'
import type { Words } from '../../shared/words'
import { findRequirement, isAtRequirements, requiredValueText } from './figures'

export enum BonusCardButtonId {
  PLAY = 'PLAY',
  REFUSE = 'REFUSE',
  DEPOSIT = 'DEPOSIT',
  IDENTIFICATION = 'IDENTIFICATION',
  COLLECT = 'COLLECT',
  CONFIRMATION = 'CONFIRMATION',
  BONUS_CODE_CONFIRMATION = 'BONUS_CODE_CONFIRMATION',
  DEPOSIT_BONUS_CODE = 'DEPOSIT_BONUS_CODE',
  COMPLEX = 'COMPLEX',
}

export interface CardButton extends VButtonProps {
  id: BonusCardButtonId
  label: string
}

/** A sport and a casino bonus may have the same `bonusId`. */
export const keyOfBonus = ({ campaignType, bonusId }: CustomerBonus): string => `${campaignType} ${bonusId}`

/** The button whose action the page is serving. */
export interface ActiveButton {
  bonusKey: string
  type: BonusCardButtonId
}

const Id = BonusCardButtonId
const Needs = BonusRequirementType

/** While the page serves one button, that one shows its loader and all others are disabled. */
export function activeButtonState(active: ActiveButton | undefined, bonus: CustomerBonus, id: BonusCardButtonId) {
  // Both parts must match, so a refusal served for one bonus shows a loader on that card and locks
  // the refuse button of the others. Without an active button both flags are false.
  const isLoading = active?.bonusKey === keyOfBonus(bonus) && active.type === id
  return { isLoading, disabled: active !== undefined && !isLoading }
}

/** The chooser only opens a view, so its button stays ready. */
export function withStates(buttons: readonly CardButton[], bonus: CustomerBonus, active?: ActiveButton) {
  return buttons.map((button) =>
    button.id === Id.COMPLEX ? button : { ...button, ...activeButtonState(active, bonus, button.id) },
  )
}

const play = ({ $t }: Words): CardButton => ({ id: Id.PLAY, label: $t('DUV2_BONUSES_PLAY_BUTTON') })

function refuse({ refuseAvailable }: CustomerBonus, { $t }: Words): CardButton[] {
  return refuseAvailable ? [{ id: Id.REFUSE, label: $t('DUV2_BONUSES_REFUSE_BUTTON'), kind: ButtonKind.SECONDARY }] : []
}

export function transferButtons({ transferAmount }: CustomerBonus, { $t }: Words): CardButton[] {
  if (!transferAmount) return []
  return [{ id: Id.COLLECT, label: $t('DUV2_BONUSES_COLLECT_BUTTON'), iconName: IconName.CHECK_FILLED }]
}

/**
 * Money to transfer displaces the refusal: with 1 freebet available, a transfer of 5 and
 * `refuseAvailable`, the card shows PLAY and COLLECT.
 */
export function freebetButtons(bonus: CustomerBonus, words: Words): CardButton[] {
  return [
    ...(bonus.freebet?.totalAvailable ? [play(words)] : []),
    ...(bonus.transferAmount ? transferButtons(bonus, words) : refuse(bonus, words)),
  ]
}

/** The first rule that applies decides. */
export function generalButtons(bonus: CustomerBonus, group: BonusAvailabilityState, words: Words): CardButton[] {
  const { $t } = words
  const kind = group === BonusAvailabilityState.AVAILABLE ? ButtonKind.MONOCHROME : ButtonKind.PRIMARY
  const needs = (type: BonusRequirementType) => findRequirement(bonus, type) !== undefined
  const participate = (id: BonusCardButtonId) => [{ id, label: $t('DUV2_TO_PARTICIPATE'), kind }]

  // `generalStatus` explains these same two cases in words, so a change here needs one there.
  if (needs(Needs.CLOSE_ACTIVE_BONUS) || bonus.freebet?.totalActivated) return []
  if (needs(Needs.COMPLEX))
    return [{ id: Id.COMPLEX, label: $t('DUV2_BONUSES_COMPLEX_GET'), kind: ButtonKind.MONOCHROME }]
  // Confirmations count at the requirements step only; later they are passed over and the main
  // button decides.
  if (isAtRequirements(bonus) && needs(Needs.CONFIRMATION)) return participate(Id.CONFIRMATION)
  if (isAtRequirements(bonus) && needs(Needs.BONUS_CODE_CONFIRMATION)) return participate(Id.BONUS_CODE_CONFIRMATION)
  return [{ ...mainButton(bonus, words), kind }, ...refuse(bonus, words)]
}

function mainButton(bonus: CustomerBonus, words: Words): CardButton {
  const { $t } = words
  const deposit = findRequirement(bonus, Needs.DEPOSIT)
  if (deposit && !deposit.satisfied) {
    // Where the bonus can be refused, `depositLine` names the amount instead, so 500 appears in
    // one place.
    const namesAmount = isAtRequirements(bonus) && deposit.requiredValue && !bonus.refuseAvailable
    // The required value has no text when its type is neither money nor count; `trim` then removes
    // the trailing space.
    const label = namesAmount
      ? `${$t('DUV2_BONUSES_DEPOSIT_FROM_BUTTON')} ${requiredValueText(deposit, words)}`.trim()
      : $t('DUV2_BONUSES_DEPOSIT_BUTTON')
    return { id: Id.DEPOSIT, label }
  }
  // Comparing with false passes over a missing requirement and an unknown state, whereas the
  // deposit above counts as unmet on any falsy value.
  if (findRequirement(bonus, Needs.DEPOSIT_BONUS_CODE)?.satisfied === false) {
    return { id: Id.DEPOSIT_BONUS_CODE, label: $t('DUV2_BONUS_CODE_AND_DEPOSIT') }
  }
  // Its presence is enough, even when it is satisfied.
  if (findRequirement(bonus, Needs.IDENTIFICATION)) {
    return { id: Id.IDENTIFICATION, label: $t('DUV2_BONUSES_IDENTIFICATION_BUTTON') }
  }
  return play(words)
}
