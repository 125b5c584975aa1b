/*
 * Holds the customer's limits on bets and deposits and their self-exclusion. Both kinds of limit
 * go through `changeLimit`, which edits the `Limits` object it is given in place. A PIN check is
 * taken before a limit or an exclusion is written.
 */
import type { ChangedLimits, SelfExclusionResult, SelfExclusionStatus, SetCustomerLimitsRequest } from '@/api'
import { Refusal, type Area, type Call } from '../area.ts'
import { limitPattern } from '../entrance/formSchemas.ts'
import { day, isSelfExcluded, periods, type Limits } from '../limits.ts'
import { takePinCheck } from '../entrance/pinChecks.ts'

const monthsOfExclusion = 6

export default {
  queries: {
    'limits.getBetLimits': ({ customer }: Call) => customer.betLimits,
    'limits.getDepositLimits': (call: Call) => ({ ...call.customer.depositLimits, selfExclusion: exclusionOf(call) }),
  },

  mutations: {
    'limits.setBetLimits': (call: Call<SetCustomerLimitsRequest>) => changeLimit(call, call.customer.betLimits),
    'limits.setDepositLimits': (call: Call<SetCustomerLimitsRequest>) => changeLimit(call, call.customer.depositLimits),

    'limits.doSelfExclusion': (call: Call): SelfExclusionResult => {
      const from = call.world.now()
      takePinCheck(call, 'SELF_EXCLUSION')
      // An exclusion that is still running keeps its dates, so asking again does not prolong it.
      if (!isSelfExcluded(call.customer, from)) {
        const end = new Date(from)
        // `setUTCMonth` returns the new time in milliseconds. A day that the target month lacks
        // rolls over: six months from 31 August end in early March.
        call.customer.selfExclusion = { from, until: end.setUTCMonth(end.getUTCMonth() + monthsOfExclusion) }
      }
      return { result: 'OK', selfExclusion: exclusionOf(call) }
    },
  },
} satisfies Area

/**
 * The flag is worked out at each call, because the stored dates stay after the exclusion has run
 * out.
 */
function exclusionOf({ customer, world }: Call): SelfExclusionStatus {
  return { ...customer.selfExclusion, isSelfExcluded: isSelfExcluded(customer, world.now()) }
}

/** A stricter limit holds at once; a looser one, or none, only a day after the last change. */
function changeLimit(call: Call<SetCustomerLimitsRequest>, held: Limits): ChangedLimits {
  const { type, limit = null } = call.input
  const { name, updatableAt } = periods[type]
  const now = call.world.now()
  if (limit !== null && !new RegExp(limitPattern).test(limit)) {
    throw new Refusal('INVALID_LIMIT', { ru: 'Проверьте сумму лимита', en: 'Check the amount of the limit' })
  }
  const amount = limit === null ? null : Number(limit)
  // No limit counts as infinity. Going from 500 to none is looser, from none to 500 is stricter,
  // and the same amount again is not looser.
  const isLooser = (amount ?? Infinity) > (held.limits[name] ?? Infinity)
  if (isLooser && (held.limitsUpdatableAt[updatableAt] ?? 0) > now) {
    throw new Refusal('LIMIT_NOT_UPDATABLE', {
      ru: 'Повысить или удалить лимит можно через сутки после его изменения',
      en: 'A limit can be raised or removed a day after it was changed',
    })
  }
  // Stands after the refusals, so a request with a bad amount or one that comes too early does not
  // get as far as the PIN check.
  takePinCheck(call, 'SELF_EXCLUSION')

  held.limits[name] = amount
  // Who has removed a limit may set a new one at once.
  held.limitsUpdatableAt[updatableAt] = amount === null ? null : now + day
  // The answer is a copy, so later changes to the held limits cannot alter it.
  return { result: 'OK', ...structuredClone(held) }
}
