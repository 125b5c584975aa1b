import { doConfirmBonus, getBonusLoyalty as requestLoyalty, type Loyalty } from '@/api'
import { freshRead, getApiClient, useWebSocketSubscriptions } from '@/api/client'
import { useWebSocketsConfig } from '@/core/app/composables'
import { reloadQuietly } from '@/core/app/ui-state/outcome'
import { useCustomerMemory, useSessionEnd, useSessionRequestOrder } from '@/customer/session'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'

const bonusPollingInterval = 20_000

/** The customer's loyalty points, and how far they are from an exchange. */
export const useLoyaltyProgramStore = defineStore('loyalty-program', () => {
  const rememberCustomer = useCustomerMemory()
  const answers = useSessionRequestOrder()

  const loyalty = shallowRef<Partial<Loyalty> | null>(null)
  const bonusLoaded = shallowRef(false)
  const hideZaruVeziOnboardingPage = shallowRef(false)
  let lastPush: Partial<Loyalty> = {}

  useSessionEnd(() => {
    loyalty.value = null
    bonusLoaded.value = false
    hideZaruVeziOnboardingPage.value = false
  })

  const update = (changes: Partial<Loyalty>) => void (loyalty.value = { ...loyalty.value, ...changes })

  /** Without `force` the server is asked only until it has answered once. */
  async function getBonusLoyalty(force = false, silent = false): Promise<void> {
    if (bonusLoaded.value && !force) return
    const isNewest = answers.begin()
    const pushBefore = lastPush
    const answer = await requestLoyalty(
      getApiClient(),
      (data) => data.queries.bonuses.getBonusLoyalty,
      {},
      force ? freshRead(silent) : { silent },
    )
    if (!isNewest()) return
    // Points that were pushed meanwhile are newer than the answer.
    loyalty.value = lastPush === pushBefore ? answer.loyalty : { ...answer.loyalty, ...lastPush }
    // The server hears only later that the onboarding was shown; an answer from before must not open it again.
    hideZaruVeziOnboardingPage.value ||= answer.hideOnBoardingOnZaruVeziPage ?? false
    bonusLoaded.value = true
  }

  /** Joins the programme, unless the server says no. */
  async function confirmBonus(): Promise<void> {
    const isSameCustomer = rememberCustomer()
    const { confirmed } = await doConfirmBonus(getApiClient(), (data) => data.mutations.bonuses.confirm)
    if (!confirmed || !isSameCustomer()) return
    update({ isParticipating: true })
    void reloadQuietly(getBonusLoyalty(true, true))
  }

  useWebSocketSubscriptions().subscribeAuthorized({
    method: 'onBonusBalanceChange',
    isEnabled: useWebSocketsConfig().isLoyaltyUpdateEnabled,
    onMessage({ onBonusBalanceChange }) {
      const { availableBalance, remainingAmountNumber, progress, progressPercentString } = onBonusBalanceChange
      lastPush = { amountNumber: availableBalance, remainingAmountNumber, progress, progressPercentString }
      update(lastPush)
    },
    polling: { timeout: bonusPollingInterval, callback: (silent) => getBonusLoyalty(true, silent), callOnLogin: true },
  })

  return {
    bonusLoaded,
    hideZaruVeziOnboardingPage,
    /** The points as the server wrote them at the last load. */
    amount: computed(() => loyalty.value?.amount ?? ''),
    amountNumber: computed(() => loyalty.value?.amountNumber ?? 0),
    /** From 1 on the points may be exchanged. */
    progress: computed(() => loyalty.value?.progress ?? 0),
    progressPercentString: computed(() => loyalty.value?.progressPercentString ?? ''),
    remainingAmountNumber: computed(() => loyalty.value?.remainingAmountNumber ?? 0),
    isParticipating: computed(() => loyalty.value?.isParticipating ?? false),
    getBonusLoyalty,
    confirmBonus,
    setHideZaruVeziOnBoardingPageState: (isHidden: boolean) => void (hideZaruVeziOnboardingPage.value = isHidden),
  }
})
