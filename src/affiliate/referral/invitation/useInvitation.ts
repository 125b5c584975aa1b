/*
 * Follows the code in the address: a new code makes the store ask for its rewards, and the table
 * and the first deposit are computed from what the store then holds. A lost connection brings a
 * repetition after a pause, other failures of the present code a redirect home.
 */
import { isTransportError } from '@/api/client'
import { useI18n, useI18nStore } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import { useIsStanding, useTimeout } from '@/core/utils/dom'
import { useFormatMoney } from '@/customer/session'
import { computed, watch } from 'vue'
import { useRoute } from 'vue-router'
import { useReferralProgramStore } from '../referralProgram.store'
import { formatReferralRewardRows, toAmount } from '../rewardTexts'
import { referralCodeOf } from './referralCode'

const pause = 5_000

/** Loads what the invitation in the address offers. One that the server refuses leads home. */
export function useInvitation() {
  const { $t } = useI18n()
  const i18n = useI18nStore()
  const formatMoney = useFormatMoney()
  const router = useAppRouter()
  const route = useRoute()
  const isStanding = useIsStanding()
  const store = useReferralProgramStore()

  // Undefined on any other route, where `load` returns at once; an empty code on this route is
  // still asked for.
  const code = computed(() => (route.name === RouteName.REFERRAL_REGISTRATION ? referralCodeOf(route) : undefined))

  const repetition = useTimeout(() => void load())

  async function load() {
    // Held over the wait, so that the failure of an earlier code neither redirects the page nor
    // starts a repetition for the present one.
    const asked = code.value
    if (asked === undefined) return
    try {
      await store.setRewards(asked)
    } catch (error) {
      if (!isStanding() || code.value !== asked) return
      // A lost connection says nothing against the invitation, and both friends would lose their reward.
      if (isTransportError(error)) repetition.start(pause)
      else await router.replace({ name: RouteName.HOME })
    }
  }
  watch(code, load, { immediate: true })

  return {
    table: computed(() => formatReferralRewardRows(store.rewards?.rewards, $t, formatMoney, i18n.locale)),
    firstDeposit: computed(() => formatMoney(toAmount(store.rewards?.rewards?.[0]?.depositAmount))),
  }
}
