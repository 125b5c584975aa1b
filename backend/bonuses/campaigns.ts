import type { BonusCampaignType, BonusRefuseType, CustomerBonus, CustomerBonusRequirement, RefusedBonus } from '@/api'
import { keptFor } from '../kept.ts'
import type { Freebet } from '../betting/freebets.ts'
import { sumOfAmounts } from '../betting/money.ts'
import type { Customer } from '../customers.ts'
import type { Text } from '../demo.ts'
import type { Setting } from '../setting.ts'
import { enterOperation } from './book.ts'

type Requirement = Omit<CustomerBonusRequirement, 'name'> & { name: Text }

export interface Bonus extends Omit<CustomerBonus, 'campaignName' | 'requirements'> {
  key: string
  campaignName: Text
  bonusAmount: number
  transferAmount: number
  refuseType: BonusRefuseType
  requirements: readonly Requirement[]
}

const fiveBets: Requirement = {
  type: 'BET_COUNT',
  name: { ru: 'Число ставок', en: 'Number of bets' },
  valueType: 'COUNT',
  requiredValue: '5',
  currentValue: '0',
  progressBarValue: 0,
  satisfied: false,
  totalPlacedBets: 0,
  waitingLastBetResult: false,
}

/** The keys of the bonuses that the customer has confirmed. */
const confirmedOf = keptFor((_customer: Customer) => new Set<string>())

/** What the customer has staked towards each running bonus, by its key. */
const stakesOf = keptFor((_customer: Customer) => new Map<string, readonly number[]>())

/** By key: the amount or the free spins that were earned, in place of the campaign's ready-made ones. */
const earnedOf = keptFor((_customer: Customer) => new Map<string, number>())

const allBonuses = ({ demo }: Setting) => demo.file<{ bonuses: Bonus[] }>('promotions').bonuses

/** The bonuses that the customer holds; `customer.bonuses` has their keys. */
export function bonusesOf(world: Setting, customer: Customer): Bonus[] {
  const running = { bonusState: 'ACTIVE', refuseAvailable: true, requirements: [fiveBets] } as const
  return allBonuses(world)
    .filter(({ key }) => customer.bonuses.includes(key))
    .map((bonus) => ({
      ...bonus,
      currency: customer.currency,
      ...earned(bonus, earnedOf(customer).get(bonus.key)),
      ...(confirmedOf(customer).has(bonus.key) && running),
    }))
    .map((bonus) => withStakes(bonus, stakesOf(customer).get(bonus.key)))
}

const earned = ({ freespin }: Bonus, count: number | undefined): Partial<Bonus> => {
  if (count === undefined) return {}
  return freespin ? { freespin: { ...freespin, count, totalCount: count } } : { bonusAmount: count }
}

/** A bonus whose wager is complete can be collected. */
function withStakes(bonus: Bonus, stakes: readonly number[] | undefined): Bonus {
  if (!stakes) return bonus
  const requirements = bonus.requirements.map((requirement) => {
    if (requirement.type === 'BET_COUNT') return advanced(requirement, stakes.length)
    return requirement.type === 'BET_AMOUNT' ? advanced(requirement, sumOfAmounts(stakes)) : requirement
  })
  if (bonus.step !== 'WAGER' || !requirements.every(({ satisfied }) => satisfied)) return { ...bonus, requirements }
  return {
    ...bonus,
    requirements,
    step: 'TRANSFER',
    stepNumber: bonus.stepCount,
    transferAmount: bonus.bonusAmount,
    refuseAvailable: false,
  }
}

function advanced(requirement: Requirement, by: number): Requirement {
  const required = Number(requirement.requiredValue)
  const current = Math.min(required, sumOfAmounts([Number(requirement.currentValue), by]))
  const progressBarValue = Math.floor((100 * current) / required)
  return { ...requirement, currentValue: String(current), progressBarValue, satisfied: current === required }
}

/** Counts a stake towards every running bonus of that kind. */
export function countStake(world: Setting, customer: Customer, type: BonusCampaignType, stake: number): void {
  const stakes = stakesOf(customer)
  for (const { key, campaignType, bonusState } of bonusesOf(world, customer)) {
    if (campaignType === type && bonusState === 'ACTIVE') stakes.set(key, [...(stakes.get(key) ?? []), stake])
  }
}

/** How much of the casino bonus is wagered; nothing for a customer without one. */
export function casinoWagerOf(world: Setting, customer: Customer) {
  const wager = bonusesOf(world, customer)
    .filter(({ campaignType }) => campaignType === 'EGS')
    .flatMap(({ requirements }) => requirements)
    .find(({ type }) => type === 'BET_AMOUNT')
  return wager && { amountNumber: Number(wager.currentValue), progress: (wager.progressBarValue ?? 0) / 100 }
}

const waitsFor = (bonus: Bonus, type: Requirement['type']) => bonus.requirements.some((one) => one.type === type)

/** False when the customer holds no such campaign that waits for a confirmation. */
export function confirmCampaign(world: Setting, customer: Customer, campaignId: number): boolean {
  const bonus = bonusesOf(world, customer).find((one) => one.campaignId === campaignId && waitsFor(one, 'CONFIRMATION'))
  if (bonus) confirmedOf(customer).add(bonus.key)
  return bonus !== undefined
}

/** What a bonus code does: the bonus is the customer's, and runs if it has waited for the code. */
export function grantBonus(world: Setting, customer: Customer, key: string): void {
  const isNew = !customer.bonuses.includes(key)
  if (isNew) customer.bonuses.push(key)
  const bonus = bonusesOf(world, customer).find((one) => one.key === key)
  if (!bonus) return
  if (isNew && bonus.step === 'WAGER') changeWallet(world, customer, bonus, bonus.bonusAmount)
  if (waitsFor(bonus, 'BONUS_CODE_CONFIRMATION')) confirmedOf(customer).add(key)
}

/** A campaign that the customer holds already gives nothing more. */
export function grantDepositBonus(world: Setting, customer: Customer, campaignId: number, amount: number): void {
  const key = allBonuses(world).find((bonus) => bonus.campaignId === campaignId)?.key
  if (!key || customer.bonuses.includes(key)) return
  // Free spins come without an amount, and keep the campaign's own count.
  if (amount > 0) earnedOf(customer).set(key, amount)
  grantBonus(world, customer, key)
}

export function grantFreespins(world: Setting, customer: Customer, key: string, count: number): void {
  earnedOf(customer).set(key, count)
  grantBonus(world, customer, key)
}

/** Pays what the bonuses have ready to the main balance, and gives the sum. */
export function collectBonuses(world: Setting, customer: Customer, isWanted: (bonus: Bonus) => boolean): number {
  const ready = bonusesOf(world, customer).filter((bonus) => bonus.transferAmount > 0 && isWanted(bonus))
  for (const bonus of ready) {
    removeBonus(customer, bonus)
    changeWallet(world, customer, bonus, -bonus.transferAmount)
    enterOperation(world, customer, {
      kind: 'COLLECTED_BONUS',
      name: bonus.campaignName,
      accountType: walletOf(bonus),
      credit: bonus.transferAmount,
    })
  }
  return ready.reduce((sum, { transferAmount }) => sum + transferAmount, 0)
}

export function costOfRefusal({ refuseType, bonusAmount, freebet, freespin, currency }: Bonus): RefusedBonus {
  return {
    result: 'OK',
    refuseType,
    writeOffAmount: bonusAmount,
    // Such bonuses double a deposit.
    returnDepositAmount: refuseType === 'WRITEOFF_AND_DEPOSIT_RETURN' ? bonusAmount : null,
    freebetAmount: freebet?.amount ?? null,
    freespinCount: freespin && (freespin.count ?? 0) - (freespin.usedCount ?? 0),
    currency,
  }
}

export function refuseBonus(world: Setting, customer: Customer, bonus: Bonus, freebets: Set<Freebet>): void {
  for (const freebet of freebets) if (freebet.name === bonus.campaignName) freebets.delete(freebet)
  removeBonus(customer, bonus)
  if (bonus.step !== 'WAGER') return

  changeWallet(world, customer, bonus, -bonus.bonusAmount)
  const credit = costOfRefusal(bonus).returnDepositAmount
  if (credit) {
    const { campaignName: name } = bonus
    enterOperation(world, customer, { kind: 'RETURNED_DEPOSIT', name, accountType: walletOf(bonus), credit })
  }
}

const walletOf = ({ campaignType }: Bonus) => (campaignType === 'SPORT' ? 'SBC' : 'CBC')

function removeBonus(customer: Customer, bonus: Bonus): void {
  const { key, campaignType } = bonus
  if (campaignType === 'EGS' && waitsFor(bonus, 'BET_AMOUNT')) {
    customer.wagers = customer.wagers.filter((widget) => widget !== 'cbc')
  }
  customer.bonuses = customer.bonuses.filter((held) => held !== key)
  confirmedOf(customer).delete(key)
  stakesOf(customer).delete(key)
  earnedOf(customer).delete(key)
}

function changeWallet(world: Setting, customer: Customer, bonus: Bonus, amount: number): void {
  const wallet = walletOf(bonus)
  customer.bonusBalances[wallet] = Math.max(0, customer.bonusBalances[wallet] + amount)
  if (wallet !== 'CBC') return
  // The casino's wallet shares the time stamp of the main balance.
  world.customers.changeBalance(customer, 0, world.now())
  world.push(customer, {
    onBalanceChange: {
      date: customer.balanceChanged,
      walletTypeId: 'CBC',
      availableBalance: customer.bonusBalances.CBC,
    },
  })
}
