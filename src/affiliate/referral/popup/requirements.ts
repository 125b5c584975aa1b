/*
 * Gives the popup's steps their texts and targets. One table maps a requirement type to a
 * translation key and a route, and both lookups go through it; satisfied requirements are picked
 * out by a separate filter.
 */
import { ReferralRequirementType, type ReferralRequirement } from '@/api'
import type { Translate } from '@/core/app/i18n'
import { RouteName } from '@/core/routing'
import { toAmount, type FormatMoney } from '../rewardTexts'

export interface ReferralStep {
  type: ReferralRequirementType
  label: string
  /** Where an open step can be taken. */
  to?: string
}

const { REGISTRATION, DEPOSIT, BET, IDENTIFICATION } = ReferralRequirementType

/**
 * Partial, since a type may have no entry: its label is then empty and its route the home page.
 */
const known: Partial<Record<ReferralRequirementType, { key: string; route: string }>> = {
  [REGISTRATION]: { key: 'DUV2_REFERRAL_REQUIREMENT_REGISTRATION', route: RouteName.REGISTRATION },
  [DEPOSIT]: { key: 'DUV2_REFERRAL_REQUIREMENT_DEPOSIT', route: RouteName.DEPOSITS },
  [BET]: { key: 'DUV2_REFERRAL_REQUIREMENT_BET', route: RouteName.SPORTLINE_TOP_EVENTS },
  [IDENTIFICATION]: { key: 'DUV2_REFERRAL_REQUIREMENT_IDENTIFICATION', route: RouteName.IDENTIFICATION },
}

/**
 * Only a deposit names its amount: a `requiredValue` of '500' goes through `toAmount` and
 * `formatMoney` into `count`.
 */
export function getReferralRequirementLabel(
  { type, requiredValue }: ReferralRequirement,
  $t: Translate,
  formatMoney: FormatMoney,
): string {
  const key = known[type]?.key
  if (!key) return ''
  return type === DEPOSIT ? $t(key, { count: formatMoney(toAmount(requiredValue)) }) : $t(key)
}

export const getReferralRequirementRoute = ({ type }: ReferralRequirement): string =>
  known[type]?.route ?? RouteName.HOME

export const getSatisfiedRequirements = (requirements: readonly ReferralRequirement[]): ReferralRequirement[] =>
  requirements.filter(({ satisfied }) => satisfied)
