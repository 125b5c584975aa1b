// The two ways of bringing customers: as a partner, for a share of the profit, and as a friend, for a bonus.
import type {
  ActivateAffiliateProgramRequest,
  AffiliatedLoginsRequest,
  AffiliateGeneralStatsRequest,
  AffiliateOperation,
  CreateBonusCodeRequest,
  GetAffiliatedCustomersData,
  GetAvailabilityData,
  GetBonusCodesData,
  GetDetailsData,
  GetGeneralStatsData,
  GetReferralData,
  GetRewardsData,
  RewardsRequest,
} from '@/api'
import { friendsOf, inviterFor, payRewards, referralOf, rewardLevels } from '../affiliate/friends.ts'
import { findCode, isPartner, maxCodes, partnerOf, profitPercent, within } from '../affiliate/partners.ts'
import { Refusal, type Area, type Call } from '../area.ts'
import { toCents } from '../payments/book.ts'
import { customerIn, readJson } from '../sections.ts'

/**
 * Pages are counted from zero, so page 1 holds the operations 50 to 99 of the chosen range.
 */
const pageSize = 50
const states = ['YES', 'NO', 'CLOSED', 'DISABLED', 'MOVED']

/**
 * Gives the caller's partner account or refuses. A moved account is stored with the status "YES",
 * so `isMoved` has to be looked at besides the status.
 */
function accountOf({ world, customer }: Call) {
  const partner = partnerOf(world, customer)
  if (isPartner(customer) && !partner.isMoved) return partner
  throw new Refusal('NOT_AFFILIATE_PARTNER', { ru: 'Здесь нет партнёрского счёта', en: 'No partner account here' })
}

/** A payout only moves what was earned before. */
const profitOf = (operations: readonly AffiliateOperation[]) =>
  toCents(operations.reduce((sum, one) => sum + one.pendingCredit - one.pendingDebit + one.credit, 0))

/**
 * The partner queries and `createBonusCode` go through `accountOf` and so refuse anybody without
 * an account, while `activateAffiliateProgram` does not, as it is the way to get one. The
 * `refProgram` queries deal with invited friends and need no partner account.
 */
export default {
  queries: {
    'affiliate.getGeneralStats': (call: Call<AffiliateGeneralStatsRequest>): GetGeneralStatsData => {
      const { operations, registrations } = accountOf(call)
      const { page, range } = call.input
      const isInRange = within(range, call.world.now())
      // The range is applied before the paging, so `totalCount` covers the whole range and not
      // just the page sent.
      const inRange = operations.filter(({ date }) => isInRange(date))
      // Both balances come from the first operation of the full list, whatever range was asked
      // for, so the list has to begin with the latest one; without operations they are 0. In the
      // profit an earning counts once: 100 pending, then moved by a debit of 100 pending and a
      // credit of 100, gives 100 - 100 + 100 = 100.
      return {
        operations: inRange.slice(page * pageSize, (page + 1) * pageSize),
        totalCount: inRange.length,
        stats: {
          balance: operations[0]?.balance ?? 0,
          pendingBalance: operations[0]?.pendingBalance ?? 0,
          percent: profitPercent,
          affiliatedCustomersCount: registrations.filter(({ createdAt }) => isInRange(createdAt)).length,
          profitForPeriod: profitOf(inRange),
          profit: profitOf(operations),
        },
      }
    },

    'affiliate.getAffiliatedCustomers': (call: Call<AffiliatedLoginsRequest>): GetAffiliatedCustomersData => {
      const { isDepositedOnly, range, bonusCode } = call.input
      // The three conditions below must all hold. A missing or empty bonus code means customers of
      // any code.
      const isInRange = within(range, call.world.now())
      return {
        affiliatedCustomers: accountOf(call).registrations.filter(
          (one) =>
            isInRange(one.createdAt) &&
            (!isDepositedOnly || one.hasDeposited()) &&
            (!bonusCode || one.bonusCode === bonusCode),
        ),
      }
    },

    'affiliate.getBonusCodes': (call: Call): GetBonusCodesData => {
      // The id of a code is its place in the list plus one. The code is escaped for the link
      // because it may hold letters outside ASCII, which `createBonusCode` allows.
      const { linkCDNUrl } = call.demo<{ settings: { linkCDNUrl: string } }>('site-config').settings
      return {
        bonusCodes: accountOf(call).codes.map((bonusCode, index) => ({
          id: index + 1,
          bonusCode,
          link: `${linkCDNUrl}/?wm=${call.customer.login}&bcode=${encodeURIComponent(bonusCode)}`,
        })),
        maxCount: maxCodes,
      }
    },

    'refProgram.getAvailability': (call: Call): GetAvailabilityData => ({
      available: true,
      referralCount: friendsOf(call).length,
    }),

    'refProgram.getDetails': (call: Call): GetDetailsData => {
      // A friend without a `playerReward` adds 0 to the total but still counts as a referral.
      const referrals = friendsOf(call)
      const rewards = rewardLevels(call.world)
      return {
        available: true,
        confirmed: true,
        referralsCount: referrals.length,
        playerRequirements: [],
        rewardOptions: { rewardTriggerType: 'DEPOSIT', freespinValue: null, freebetValue: null, rewards },
        totalRewardAmount: referrals.reduce((sum, { playerReward }) => sum + (playerReward?.amount ?? 0), 0),
        referrals,
      }
    },

    'refProgram.getReferral': (call: Call): GetReferralData => {
      const { customer, world } = call
      // Somebody who came without an invitation gets null, not a refusal. `referralOf` is asked
      // only about invited customers, here as well as in the section below.
      if (!customer.invitedBy) return null
      const referralDetails = referralOf(call, customer)
      return { customerId: referralDetails.customerId, rewards: rewardLevels(world), referralDetails }
    },

    'refProgram.getRewards': ({ input, world }: Call<RewardsRequest>): GetRewardsData => {
      // Only the code decides here, not who asks: a code without an inviter is refused, any other
      // gets the general reward levels.
      if (inviterFor(world, input.referralCode)) return { rewards: rewardLevels(world), referralReward: [] }
      throw new Refusal('UNKNOWN_INVITATION', { ru: 'Такого приглашения нет', en: 'There is no such invitation' })
    },
  },

  mutations: {
    'affiliate.activateAffiliateProgram': ({ customer, input }: Call<ActivateAffiliateProgramRequest>) => {
      // The refusal comes before the status is touched, so a customer who declines the rules stays
      // as before.
      if (!input.termsAccepted) throw new Refusal('TERMS', { ru: 'Примите правила', en: 'Accept the rules first' })
      customer.data['affiliatePartnerStatus'] = 'YES'
      return { result: 'OK' }
    },

    'affiliate.createBonusCode': (call: Call<CreateBonusCodeRequest>) => {
      const { codes } = accountOf(call)
      const { bonusCode } = call.input
      // Letters of any alphabet, digits, "_" and "-" are allowed, 5 to 20 in all: "MARMOT" passes,
      // "ABCD" is too short. The anchors make the whole code count, so a space anywhere is
      // refused.
      if (!/^[\p{L}\d_-]{5,20}$/u.test(bonusCode)) {
        throw new Refusal('BONUS_CODE_MALFORMED', { ru: 'Только буквы и цифры', en: 'Letters and digits only' })
      }
      // The search covers the whole world, not just the caller's codes, since a code has to lead
      // to a single partner.
      if (findCode(call.world, bonusCode)) {
        throw new Refusal('BONUS_CODE_EXISTS', { ru: 'Такой код уже есть', en: 'This code exists already' })
      }
      // Reaching the limit is enough for a refusal. This comes after the other checks, so a
      // malformed or existing code is named as such even when the list is full.
      if (codes.length >= maxCodes) {
        throw new Refusal('BONUS_CODE_LIMIT', { ru: 'Больше кодов создать нельзя', en: 'You can have no more codes' })
      }
      // New codes go to the end, which leaves the ids that `getBonusCodes` takes from the
      // positions as they were.
      codes.push(bonusCode)
      return { result: 'OK' }
    },
  },

  routes: {
    'POST /backend/partners/state': async (call) => {
      const told = await readJson(call)
      const customer = customerIn(told, call.world)
      // The value must match exactly: "moved" in small letters or a missing state finds nothing
      // and is refused before anything changes.
      const state = states.find((known) => known === told['state'])
      if (!state) throw new Refusal('WRONG_VALUE', `"state" must be one of ${states.join(', ')}.`)
      // "MOVED" is not stored as a status: it sets the flag and leaves the status at "YES". Any
      // other state clears the flag, so "MOVED" followed by "NO" ends with `isMoved` false and the
      // status "NO".
      partnerOf(call.world, customer).isMoved = state === 'MOVED'
      customer.data['affiliatePartnerStatus'] = state === 'MOVED' ? 'YES' : state
    },
    'POST /backend/partners/reward': async (call) =>
      payRewards(call.world, customerIn(await readJson(call), call.world)),
  },

  sections: [
    {
      id: 'partners',
      title: 'Partners',
      order: 85,
      // The control at the top offers all customers, whereas the rows list only those who were
      // invited.
      view: (call) => {
        const { all } = call.world.customers
        const choicesOf = (values: string[]) => values.map((value) => ({ value, label: value }))
        return {
          note: 'A guest is invited by #/referral-registration?reftag=FRIEND1, and brought by a partner with ?wm=1000002 or the bonus code MARMOT.',
          controls: [
            {
              label: 'Set the partner status',
              call: 'POST /backend/partners/state',
              fields: [
                { name: 'login', label: 'Of', choices: choicesOf(all.map(({ login }) => login)) },
                { name: 'state', label: 'To', choices: choicesOf(states) },
              ],
            },
          ],
          rows: all
            .filter(({ invitedBy }) => invitedBy)
            .map((friend) => {
              // The button sends this login to the reward route above. Once the referral is
              // "COMPLETED" the row has no button, so the panel offers no second payment.
              const { login, invitedBy } = friend
              const { status } = referralOf(call, friend)
              const pay = { label: 'Pay the rewards', call: 'POST /backend/partners/reward', values: { login } }
              const title = `${login}, invited by ${invitedBy}: ${status.toLowerCase()}`
              return { id: login, title, controls: status === 'COMPLETED' ? [] : [pay] }
            }),
        }
      },
    },
  ],
} satisfies Area
