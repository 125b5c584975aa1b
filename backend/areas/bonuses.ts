import type { CustomerBonusesRequest, GetBonusLoyaltyData } from '@/api'
import { Refusal, type Area, type Call } from '../area.ts'

interface Bonus {
  key: string
  campaignType: 'SPORT' | 'EGS'
  transferAmount: number
}
interface Promotions {
  bonuses: Bonus[]
  wagers: { widgetName: string; progress: number }[]
  cashback: {
    campaignStartDate: number
    campaignEndDate: number
    actualRoundStartDate: number
    actualRoundEndDate: number
    rounds: { roundStartDate: number; roundEndDate: number; cashbackAmount: number }[]
  }
}
interface LoyaltyFile {
  programme: { threshold: number }
}

export default {
  queries: {
    'bonuses.getCustomerBonuses': (call: Call<CustomerBonusesRequest>) => {
      const all = bonusesOf(call)
      return {
        sport: all.filter(({ campaignType }) => campaignType === 'SPORT'),
        egs: all.filter(({ campaignType }) => campaignType === 'EGS'),
        hideOnBoardingPage: false,
      }
    },

    'bonuses.getAvailableBonusesForTransfer': (call: Call) => ({
      frozen: [],
      totalTransferAmount: bonusesOf(call).reduce((sum, { transferAmount }) => sum + transferAmount, 0),
      totalBonusAmount: call.customer.bonusBalances.CBC + call.customer.bonusBalances.SBC,
      currencyCode: call.customer.currency,
    }),

    'bonuses.getBonusWagers': ({ customer, demo }: Call) => ({
      bonuses: demo<Promotions>('promotions')
        .wagers.filter(({ widgetName }) => customer.wagers.includes(widgetName))
        .map((wager, index) => ({
          expiredAt: null,
          expiringThrough: null,
          bonusId: index + 1,
          ...wager,
          progress: wager.progress / 100,
        })),
    }),

    'bonuses.getBonusLoyalty': ({ customer, world }: Call): GetBonusLoyaltyData => {
      const { threshold } = world.demo.file<LoyaltyFile>('loyalty').programme
      const remaining = Math.max(0, threshold - customer.points)
      const progress = Math.min(1, customer.points / threshold)
      return {
        loyalty: {
          amount: String(customer.points),
          amountNumber: customer.points,
          progress,
          progressPercentString: `${Math.round(progress * 100)}%`,
          remainingAmount: String(remaining),
          remainingAmountNumber: remaining,
          isParticipating: customer.inLoyaltyProgramme,
        },
        hideOnBoardingOnZaruVeziPage: false,
      }
    },

    'cashback.getCashback': ({ customer, demo }: Call) => {
      if (!customer.cashback) {
        throw new Refusal('NO_CAMPAIGN', { ru: 'Кэшбэка сейчас нет', en: 'There is no cashback at the moment' })
      }
      const { cashback } = demo<Promotions>('promotions')
      return {
        cashback: {
          ...cashback,
          campaignStartDate: dateText(cashback.campaignStartDate),
          campaignEndDate: dateText(cashback.campaignEndDate),
          actualRoundStartDate: dateText(cashback.actualRoundStartDate),
          actualRoundEndDate: dateText(cashback.actualRoundEndDate),
          rounds: cashback.rounds.map(({ roundStartDate, roundEndDate, cashbackAmount }) => ({
            roundStartDate: dateText(roundStartDate),
            roundEndDate: dateText(roundEndDate),
            cashbackAmount,
          })),
          confirmation: {
            confirmationState: 'NOT_CONFIRMED',
            confirmedAt: null,
            canceled_at: null,
            declineReason: null,
          },
        },
      }
    },
  },
} satisfies Area

function bonusesOf({ customer, demo }: Call): Bonus[] {
  return demo<Promotions>('promotions').bonuses.filter(({ key }) => customer.bonuses.includes(key))
}

function dateText(time: number): string {
  return new Date(time).toISOString()
}
