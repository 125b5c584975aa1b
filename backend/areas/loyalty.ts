/*
 * Runs the loyalty programme: shows the customer's points and progress, changes points for money
 * and sells the shop's offers for points. Both ways of spending check everything first, then take
 * the points off and enter an operation in the bonus book. They differ in how they refuse: the
 * exchange mostly returns a result of ERROR with a message, while the shop throws a `Refusal`.
 */
import type { EncashBonusRequest, GetBonusLoyaltyData, RegisterShopOrderRequest } from '@/api'
import { Refusal, type Area, type Call } from '../area.ts'
import { enterOperation } from '../bonuses/book.ts'
import { changePoints, loyaltyOf, offersOf, progressOf } from '../bonuses/points.ts'
import type { Text } from '../demo.ts'

export default {
  queries: {
    'bonuses.getBonusLoyalty': ({ customer, world }: Call): GetBonusLoyaltyData => {
      const progress = progressOf(world, customer)
      // The amounts go out both as text and as numbers, made from the same values.
      return {
        loyalty: {
          ...progress,
          amount: String(customer.points),
          amountNumber: customer.points,
          remainingAmount: String(progress.remainingAmountNumber),
          isParticipating: customer.inLoyaltyProgramme,
        },
        hideOnBoardingOnZaruVeziPage: customer.data['hideOnBoardingOnZaruVeziPage'] === true,
      }
    },

    'finance.encashBonusData': (call: Call) => ({ ...termsOf(call), result: 'OK' }),

    'zaruVezi.getCustomerOffers': ({ customer, say, world }: Call) =>
      say({
        offers: offersOf(world, customer).map((offer) => ({ ...offer, imageUrl: offer.picture, image: offer.picture })),
      }),
  },

  mutations: {
    'bonuses.confirm': ({ customer }: Call) => {
      customer.inLoyaltyProgramme = true
      return { confirmed: true }
    },

    'finance.encashBonus': (call: Call<EncashBonusRequest>) => {
      const { customer, input, world, say } = call
      const { min, max, oneCoin } = termsOf(call)
      const points = input.amount
      // Both ends of the range are allowed; fractions are not.
      if (!Number.isInteger(points) || points < min || points > max) {
        const msg = { ru: `Обменять можно от ${min} до ${max} баллов`, en: `You can exchange ${min} to ${max} points` }
        return say({ result: 'ERROR', msg })
      }
      // Being within the programme's range is not enough: the customer must also have the points.
      if (points > customer.points) return say({ result: 'ERROR', msg: loyaltyOf(world).orderRefusal })

      changePoints(world, customer, -points)
      // The credit is rounded to hundredths: 101 points at 0.125 each make 12.625, which is
      // entered as 12.63.
      enterOperation(world, customer, {
        kind: 'EXCHANGE',
        name: { ru: 'Обмен баллов', en: 'Exchange of points' },
        points,
        credit: Math.round(points * oneCoin * 100) / 100,
      })
      return say({ result: 'OK', msg: loyaltyOf(world).programme.encashMessage })
    },

    'zaruVezi.registerCustomerOrder': ({ customer, input, world }: Call<RegisterShopOrderRequest>) => {
      const { orderRefusal } = loyaltyOf(world)
      // The search covers this customer's offers only, so an id that is not among them is refused
      // as gone.
      const offer = offersOf(world, customer).find(({ id }) => id === input.orderId)
      if (!offer) throw new Refusal('NO_SUCH_OFFER', { ru: 'Этого товара больше нет', en: 'This offer is gone' })
      const { name, placeholders, price, freebet, campaignType } = offer
      if (price > customer.points) throw new Refusal('NOT_ENOUGH_POINTS', orderRefusal)

      // From here on nothing is refused by this handler, so points are taken only for an order
      // that goes through. A freebet is given just for offers that carry one, and the id of the
      // book entry becomes the order's id.
      changePoints(world, customer, -price)
      if (freebet) world.bets.giveFreebet(customer, { amount: freebet, name: shopFreebet })
      const { id } = enterOperation(world, customer, { kind: 'ORDER', name, placeholders, points: price })
      return { orderId: id, order: { campaignType } }
    },
  },
} satisfies Area

/**
 * Declared below the handlers that use it, which works because they run only after the module has
 * loaded.
 */
const shopFreebet: Text = { ru: 'Фрибет из магазина', en: 'Freebet from the shop' }

/**
 * The rate is that of the customer's own currency, and zero where the programme has none for it.
 */
function termsOf({ customer, world }: Call) {
  const { min, max, oneCoin } = loyaltyOf(world).programme.encash
  return { min, max, oneCoin: oneCoin[customer.currency] ?? 0 }
}
