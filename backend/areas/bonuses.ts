/*
 * Lists a customer's sport and casino bonuses and lets the customer withdraw them, refuse one or
 * join by a code. What a customer holds comes from the campaign functions, while codes, wagers and
 * the matrix come from the `promotions` demo file. Requests that name a bonus by id go through
 * `findBonus`, which throws when the customer lacks it, and both sport withdrawals share
 * `withdrawSportBonuses`. Used codes are remembered for each customer apart from the bonuses
 * themselves.
 */
import type {
  BonusMatrixRequest,
  JoinByBonusCodeRequest,
  OnboardingsRequest,
  RefuseBonusRequest,
  WithdrawSportBonusRequest,
} from '@/api'
import { keptFor, Refusal, type Area, type Call } from '../area.ts'
import {
  bonusesOf,
  casinoWagerOf,
  collectBonuses,
  costOfRefusal,
  grantBonus,
  refuseBonus,
  type Bonus,
} from '../bonuses/campaigns.ts'
import type { Customer } from '../customers.ts'

interface PromotionsFile {
  promotions: { actionUrl: string; name: string; categoryId: string }[]
  bonusMatrix: unknown[]
  bonusCodes: { code: string; actionUrl: string | null; bonus: string }[]
  /**
   * `progress` is a percentage here and a fraction in the answer: 45 is sent as 0.45.
   */
  wagers: { widgetName: string; category: string; progress: number }[]
}

/**
 * Holds codes as the file spells them, so differently typed forms of one code count as the same
 * code.
 */
const usedCodesOf = keptFor((_customer: Customer) => new Set<string>())
const isSport = ({ campaignType }: Bonus) => campaignType === 'SPORT'

/**
 * Wager ids are places in the customer's own filtered list, starting at 1, so they shift when
 * `customer.wagers` changes.
 */
export default {
  queries: {
    'bonuses.getCustomerBonuses': ({ customer, world, say }: Call) => {
      const all = bonusesOf(world, customer)
      return say({
        sport: all.filter(isSport),
        egs: all.filter((bonus) => !isSport(bonus)),
        hideOnBoardingPage: customer.data['hideOnBoardingPage'] === true,
      })
    },

    'bonuses.getBonusMatrix': (call: Call<BonusMatrixRequest>) => {
      // Called just for its refusal: an unknown bonus id stops the request here, while the matrix
      // itself is the same for each bonus.
      findBonus(call)
      return { data: call.demo<PromotionsFile>('promotions').bonusMatrix }
    },

    'bonuses.getAvailableBonusesForTransfer': ({ customer, world }: Call) => ({
      frozen: [],
      totalTransferAmount: bonusesOf(world, customer)
        .filter(isSport)
        .reduce((sum, { transferAmount }) => sum + transferAmount, 0),
      totalBonusAmount: customer.bonusBalances.SBC,
      currencyCode: customer.currency,
    }),

    'bonuses.getBonusWagers': ({ customer, demo, world }: Call) => ({
      bonuses: demo<PromotionsFile>('promotions')
        .wagers.filter(({ widgetName }) => customer.wagers.includes(widgetName))
        .map((wager, index) => ({
          expiredAt: null,
          expiringThrough: null,
          bonusId: index + 1,
          ...wager,
          progress: wager.progress / 100,
          ...(wager.category === 'CBC' && {
            walletBalanceNumber: customer.bonusBalances.CBC,
            ...casinoWagerOf(world, customer),
          }),
        })),
    }),

    'onboarding.getItems': ({ demo, input }: Call<OnboardingsRequest | undefined>) => ({
      items: demo<{ id: string }[]>('cms/onboardings')
        .filter(({ id }) => !input?.id || id === input.id)
        .map((item) => (input?.withSlides ? item : { ...item, slides: [] })),
    }),
  },

  mutations: {
    'bonuses.withdrawSportBonus': (call: Call<WithdrawSportBonusRequest>) =>
      withdrawSportBonuses(call, ({ campaignId }) => campaignId === call.input.campaignId),

    'bonuses.withdrawAllSportBonuses': (call: Call) => withdrawSportBonuses(call, () => true),

    'bonuses.withdrawBonus': ({ customer, world }: Call) => ({
      result: collectBonuses(world, customer, (bonus) => !isSport(bonus)) > 0 ? 'OK' : 'ERROR',
    }),

    'bonuses.refuseBonus': (call: Call<RefuseBonusRequest>) => {
      const { customer, world } = call
      // The availability check comes before the preview test, so even a preview of a bonus that
      // cannot be refused throws.
      const bonus = findBonus(call)
      if (!bonus.refuseAvailable) {
        throw new Refusal('REFUSE_UNAVAILABLE', {
          ru: 'От этого бонуса нельзя отказаться',
          en: 'This bonus cannot be refused',
        })
      }
      // A preview skips this step and still gets the cost below. The cost is worked out from the
      // bonus object found earlier, so it does not need the bonus to be still listed after the
      // refusal.
      if (!call.input.preview) refuseBonus(world, customer, bonus, world.bets.freebetsOf(customer))
      return costOfRefusal(bonus)
    },

    'bonuses.joinByBonusCode': ({ customer, demo, input, world }: Call<JoinByBonusCodeRequest>) => {
      const used = usedCodesOf(customer)
      const { bonusCodes, promotions } = demo<PromotionsFile>('promotions')
      // The typed code is trimmed and put in upper case but the stored one is not, so codes in the
      // file must be upper case: " gift5 " finds `GIFT5`.
      const found = bonusCodes.find(({ code }) => code === input.bonusCode.trim().toUpperCase())
      if (!found) throw new Refusal('WRONG_BONUS_CODE', { ru: 'Такого кода нет', en: 'There is no such code' })
      if (used.has(found.code)) {
        throw new Refusal('USED_BONUS_CODE', { ru: 'Этот код уже использован', en: 'This code has been used' })
      }
      // Nothing is awaited between the check above and this line, so two calls with the same code
      // cannot both pass the check.
      used.add(found.code)
      grantBonus(world, customer, found.bonus)
      // A code whose `actionUrl` is null or matches no promotion still grants its bonus; the
      // answer then has a null campaign.
      return { result: 'OK', campaign: promotions.find(({ actionUrl }) => actionUrl === found.actionUrl) ?? null }
    },
  },
} satisfies Area

/**
 * Searches the customer's own bonuses alone, so the id of somebody else's bonus is refused like an
 * unknown one.
 */
function findBonus({ customer, input, world }: Call<{ bonusId: number }>): Bonus {
  const bonus = bonusesOf(world, customer).find(({ bonusId }) => bonusId === input.bonusId)
  if (!bonus) throw new Refusal('NO_SUCH_BONUS', { ru: 'Этого бонуса больше нет', en: 'This bonus is gone' })
  return bonus
}

/**
 * `isSport` is applied on top of `isWanted`, so even the `() => true` of the withdrawal of all
 * leaves casino bonuses alone. The balance is read after the collection, to report what it holds
 * then.
 */
function withdrawSportBonuses({ customer, world }: Call, isWanted: (bonus: Bonus) => boolean) {
  const withdrawnAmount = collectBonuses(world, customer, (bonus) => isSport(bonus) && isWanted(bonus))
  return { withdrawnAmount, unwithdrawnAmount: customer.bonusBalances.SBC }
}
