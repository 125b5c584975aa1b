/*
 * Loads the invited customer's referral record through the store and splits its requirements into
 * completed and open steps. The store decides whether a reward is still ahead; the popup's
 * visibility, steps and table are computed from the store, so they change when the record comes or
 * is cleared.
 */
import type { ReferralRequirement } from '@/api'
import { useI18n, useI18nStore } from '@/core/app/i18n'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useFormatMoney } from '@/customer/session'
import { computed } from 'vue'
import { useReferralProgramStore } from '../referralProgram.store'
import { formatReferralRewardRows } from '../rewardTexts'
import { setPopupExpected } from './expectedPopup'
import {
  getReferralRequirementLabel,
  getReferralRequirementRoute,
  getSatisfiedRequirements,
  type ReferralStep,
} from './requirements'

/** The layout makes a new popup for each login, and the store forgets the record with the session. */
export function useReferralPopup() {
  const { $t } = useI18n()
  const i18n = useI18nStore()
  const formatMoney = useFormatMoney()
  const siteConfig = useSiteConfigStore()
  const store = useReferralProgramStore()

  async function load() {
    // `setProgramReferral` renews the device's mark itself, unless the customer changed meanwhile;
    // without the program no record is asked for, and the mark follows what the store holds.
    if (siteConfig.isProfileReferralProgramEnabled) await store.setProgramReferral()
    else setPopupExpected(store.isRewardAhead)
  }

  const requirements = computed(() => store.programReferral?.referralDetails?.requirements ?? [])
  // Leaves `to` out: only open steps are given a route below.
  const toStep = (requirement: ReferralRequirement): ReferralStep => ({
    type: requirement.type,
    label: getReferralRequirementLabel(requirement, $t, formatMoney),
  })

  return {
    load,
    isShown: computed(() => store.isRewardAhead),
    stepCount: computed(() => requirements.value.length),
    completedSteps: computed(() => getSatisfiedRequirements(requirements.value).map(toStep)),
    currentSteps: computed(() =>
      requirements.value
        .filter(({ satisfied }) => !satisfied)
        .map((open) => ({ ...toStep(open), to: getReferralRequirementRoute(open) })),
    ),
    table: computed(() => formatReferralRewardRows(store.programReferral?.rewards, $t, formatMoney, i18n.locale)),
  }
}
