/*
 * Works out where a customer stands in a promotion and what follows from it: the button to show,
 * the running promotions and the bonus on the promotion's page. The standing is not stored but
 * derived on each call from the joined promotions, the held bonuses, the cashback state and the
 * clock. Joining and exchanging change those records, so the next call sees the new standing
 * without further steps.
 */
import type { PromotionActionButton, PromotionRating, PromotionType, SportBonus } from '@/api'
import { keptFor } from '../area.ts'
import type { Customer } from '../customers.ts'
import type { Text } from '../demo.ts'
import type { World } from '../world.ts'
import { bonusesOf, grantBonus } from './campaigns.ts'
import { cashbackOf } from './cashback.ts'

type Button = Omit<PromotionActionButton, 'title' | 'hintMessage'> & { title: Text | null; hintMessage: Text | null }

/** As demo/promotions.json has it. More members: see the file. */
export interface Promotion {
  id: string
  actionUrl: string
  categoryId: string
  name: Text
  promotionType: PromotionType
  termsOfActions: string
  startDateNumber: number
  isArchived: boolean
  isBlockParticipationButton: boolean
  leaderBoardSize: number
  likes: number
  dislikes: number
  tournaments: { id: number }[]
  actionButton: Button | null
  participatingButton: Button | null
  exchangedButton?: Button
  /** The key of the bonus that joining gives. */
  sportBonus?: string
}

export type Standing = 'outside' | 'processing' | 'inside' | 'exchanged' | 'finished'

export const processingTime = 5_000

/** All by action URL. */
const doingsOf = keptFor((_customer: Customer) => ({
  joinedAt: new Map<string, number>(),
  exchanged: new Set<string>(),
}))
export const ratingsOf = keptFor((_customer: Customer) => new Map<string, PromotionRating | null>())

export const promotionsOf = ({ demo }: World) => demo.file<{ promotions: Promotion[] }>('promotions').promotions

export function standingOf(world: World, customer: Customer | undefined, promotion: Promotion): Standing {
  if (!customer) return 'outside'
  const { actionUrl, sportBonus, promotionType, isArchived } = promotion
  // Cashback promotions follow the customer's decision alone; joining has no effect on their
  // standing.
  if (promotionType === 'EGS_CASHBACK') return cashbackOf(customer).state === 'CONFIRMED' ? 'inside' : 'outside'

  const { joinedAt, exchanged } = doingsOf(customer)
  // Comes before the check for the bonus, which join grants at once and which would otherwise put
  // the customer inside straight away. Joined at 10,000 means processing up to 14,999; without a
  // joining time, -Infinity rules it out.
  if (world.now() < (joinedAt.get(actionUrl) ?? -Infinity) + processingTime) return 'processing'
  // A bonus code leads into a promotion as well.
  if (sportBonus && customer.bonuses.includes(sportBonus)) return 'inside'
  if (!customer.promotions.includes(actionUrl)) return 'outside'
  // A promotion with a bonus gets here only when that bonus is no longer held, since a held one
  // has already given "inside". An archived promotion is finished even after an exchange.
  if (isArchived || sportBonus) return 'finished'
  return exchanged.has(actionUrl) ? 'exchanged' : 'inside'
}

/**
 * Somebody whose entry is still processing does not take part yet.
 */
export const takesPart = (standing: Standing) => standing === 'inside' || standing === 'exchanged'

export function runningPromotionsOf(world: World, customer: Customer | undefined): Promotion[] {
  return promotionsOf(world).filter((promotion) => takesPart(standingOf(world, customer, promotion)))
}

function plainButton(buttonType: Button['buttonType'], title: Text | null, hintMessage: Text | null = null): Button {
  return { buttonType, state: 'ACTION', title, hintMessage, value: null, currencyCode: null, customLink: null }
}

export function buttonOf(world: World, customer: Customer | undefined, promotion: Promotion): Button | null {
  const { actionButton, participatingButton, exchangedButton = null } = promotion
  // Only a PARTICIPATE button changes with the standing; another one, or none, is given as it is,
  // even to a visitor.
  if (actionButton?.buttonType !== 'PARTICIPATE') return actionButton
  if (!customer) return plainButton('LOGIN', { ru: 'Войти и участвовать', en: 'Log in to take part' })
  const buttons: Record<Standing, Button | null> = {
    outside: actionButton,
    processing: plainButton('PARTICIPATION_PROCESSING', { ru: 'Проверяем заявку', en: 'Checking your entry' }),
    inside: participatingButton,
    exchanged: exchangedButton,
    finished: plainButton('NONE', null, { ru: 'Ваше участие завершено', en: 'Your participation has ended' }),
  }
  return buttons[standingOf(world, customer, promotion)]
}

/**
 * Expects somebody who is outside: a second call would enter the URL again and restart the
 * processing time.
 */
export function join(world: World, customer: Customer, { actionUrl, sportBonus }: Promotion): void {
  customer.promotions.push(actionUrl)
  doingsOf(customer).joinedAt.set(actionUrl, world.now())
  if (sportBonus) grantBonus(world, customer, sportBonus)
}

/**
 * The freebet is worth the value on the participating button, or 0 without one.
 */
export function exchange(world: World, customer: Customer, promotion: Promotion): void {
  const { actionUrl, categoryId, name, termsOfActions, participatingButton } = promotion
  doingsOf(customer).exchanged.add(actionUrl)
  world.bets.giveFreebet(customer, {
    name,
    amount: participatingButton?.value ?? 0,
    promotion: { url: actionUrl, categoryId, termsKey: termsOfActions },
  })
}

/** The customer's bonus of this promotion, in the form that the promotion's page reads. */
export function sportBonusOf(world: World, customer: Customer | undefined, promotion: Promotion) {
  // During processing the bonus may already be held, but it is not shown yet.
  if (!customer || standingOf(world, customer, promotion) !== 'inside') return null
  const bonus = bonusesOf(world, customer).find(({ key }) => key === promotion.sportBonus)
  if (!bonus) return null

  const isWagered = bonus.step === 'WAGER'
  const requirements = bonus.requirements.map((requirement) => ({ ...requirement, localizedName: [] }))
  // The slowest requirement sets the progress: 40 and 70 give 40. A requirement without a figure
  // counts as 0, and no requirements at all give 100.
  const progress = Math.min(100, ...requirements.map(({ progressBarValue }) => progressBarValue ?? 0))
  // A bonus that came without joining has no joining time, so its creation is dated to the
  // promotion's start.
  return {
    ...bonus,
    state: 'ACTIVE' satisfies SportBonus['state'],
    customerId: Number(customer.login),
    customerLogin: customer.login,
    currencyCode: customer.currency,
    bonusCreatedAt: doingsOf(customer).joinedAt.get(promotion.actionUrl) ?? promotion.startDateNumber,
    withdrawalAmount: 0,
    confirmation: { confirmationRequired: true, confirmed: true },
    bonusRequirements: isWagered ? [] : requirements,
    bonusProgress: isWagered ? 100 : progress,
    wagerProgress: isWagered ? progress : 0,
    wager: isWagered ? { result: null, expiredAt: bonus.availableBefore, requirements } : null,
    freebet: null,
  }
}
