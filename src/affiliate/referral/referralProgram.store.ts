import {
  getAvailability as requestAvailability,
  getDetails,
  getReferral,
  getRewards,
  type ReferralAvailability,
  type ReferralProgramDetails,
  type ReferralRecord,
  type ReferralRewards,
} from '@/api'
import { getApiClient, isTransportError } from '@/api/client'
import { useCustomerMemory, useFormatMoney, useSessionEnd, useSessionRequestOrder } from '@/customer/session'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { useInvitationCredit } from './invitationCredit'
import { setPopupExpected } from './popup/expectedPopup'

const silently = { silent: true }

/** In the server's records the `playerReward` is the inviting customer's, the `referralReward` the invited friend's. */
export const useReferralProgramStore = defineStore('referral-program', () => {
  const formatMoney = useFormatMoney()
  const rememberCustomer = useCustomerMemory()
  const rewardsOrder = useSessionRequestOrder()
  const creditInvitation = useInvitationCredit()

  /** Of a customer who was invited. */
  const programReferral = shallowRef<ReferralRecord | null>(null)
  /** Of a customer who invites. */
  const programDetails = shallowRef<Partial<ReferralProgramDetails> | null>(null)
  const availability = shallowRef<ReferralAvailability | null>(null)
  /** Of the invitation that a guest has followed. */
  const rewards = shallowRef<Partial<ReferralRewards> | null>(null)

  const totalReward = computed(() => formatMoney(programDetails.value?.totalRewardAmount ?? 0))
  /** The customer was invited, and has not been given the reward yet. */
  const isRewardAhead = computed(
    () => programReferral.value !== null && !programReferral.value.referralDetails?.referralReward,
  )

  useSessionEnd(() => {
    clearProgramReferral()
    clearRewards()
    programDetails.value = null
    availability.value = null
  })

  /** Never fails: without a record nothing is drawn. */
  async function setProgramReferral(): Promise<void> {
    const isSameCustomer = rememberCustomer()
    const record = await getReferral(
      getApiClient(),
      (data) => data.queries.refProgram.getReferral,
      { options: {} },
      silently,
    ).catch(() => null)
    if (!isSameCustomer()) return
    programReferral.value = record
    setPopupExpected(isRewardAhead.value)
  }

  function clearProgramReferral() {
    programReferral.value = null
  }

  async function setRewards(referralCode: string): Promise<void> {
    const isNewest = rewardsOrder.supersede()
    try {
      const options = { referralCode }
      const answer = await getRewards(
        getApiClient(),
        (data) => data.queries.refProgram.getRewards,
        { options },
        silently,
      )
      if (!isNewest()) return
      rewards.value = answer ?? {}
      creditInvitation(referralCode)
      // For the first home page after the registration.
      setPopupExpected(true)
    } catch (error) {
      if (isNewest()) {
        clearRewards()
        // The server has not refused it, and the guest may register before the connection lasts for another try.
        if (isTransportError(error)) creditInvitation(referralCode)
      }
      throw error
    }
  }

  function clearRewards() {
    rewards.value = null
  }

  async function getAvailability(): Promise<void> {
    const isSameCustomer = rememberCustomer()
    const answer = await requestAvailability(
      getApiClient(),
      (data) => data.queries.refProgram.getAvailability,
      { options: {} },
      silently,
    )
    if (isSameCustomer()) availability.value = answer
  }

  async function getRefDetails(): Promise<void> {
    const isSameCustomer = rememberCustomer()
    const answer = await getDetails(
      getApiClient(),
      (data) => data.queries.refProgram.getDetails,
      { options: {} },
      silently,
    )
    if (isSameCustomer()) programDetails.value = answer ?? {}
  }

  return {
    programReferral,
    programDetails,
    availability,
    rewards,
    totalReward,
    isRewardAhead,
    setProgramReferral,
    clearProgramReferral,
    setRewards,
    clearRewards,
    getAvailability,
    getRefDetails,
  }
})
