import {
  doSaveFastBets,
  doSavePriceChangePolicy,
  doSaveShowMaxFastBet,
  doUpdateCustomerData,
  getUserDataPhone,
  PriceChangePolicy,
  type CustomerData,
  type DoSaveFastBetsData,
  type FastBets,
  type UpdateUserDataRequest,
  type VerificationType,
} from '@/api'
import { getApiClient } from '@/api/client'
import { noop } from '@/core/async'
import { useAuthStore } from '@/core/app/stores/session'
import { provideAttributedCustomer } from '@/device/services/attribution'
import { handleDomainUpdates } from '@/device/services/domains'
import { defineStore } from 'pinia'
import { computed, shallowRef, type ComputedRef } from 'vue'
import { useCountryStore } from './country.store'
import { recordValues } from './customerRecord'
import { useSavingInTurn } from './saveInTurn'
import { useCustomerMemory, useSessionEnd } from './sessionEnd'
import { useSessionRequestOrder } from './useSessionRequestOrder'

type RecordValues = { [Name in keyof typeof recordValues]: ComputedRef<ReturnType<(typeof recordValues)[Name]>> }

/** The one description of the logged-in customer. */
export const useCustomerDataStore = defineStore('customer-data', () => {
  const auth = useAuthStore()
  const rememberCustomer = useCustomerMemory()

  const customerData = shallowRef<CustomerData | null>(null)
  /** The verification that a screen wants the customer to go through next. */
  const forcedVerificationType = shallowRef<VerificationType | null>(null)
  useSessionEnd(() => setForcedVerificationType(null))

  const values = Object.fromEntries(
    Object.entries(recordValues).map(([name, read]) => [name, computed(() => read(customerData.value))]),
  ) as RecordValues
  /** Guests see the slip open too; a customer can switch that off. */
  const showSlipOnFirstAdded = computed(
    () => !auth.isLoggedIn || !customerData.value || Boolean(customerData.value.showSlipOnFirstAdded),
  )

  provideAttributedCustomer(() => ({ isAppsFlyerEnabled: customerData.value?.isAppsFlyerEnabled ?? false }))

  /** False for the record of a customer who has gone: it stays until the server has heard of their logout. */
  let isOfSameCustomer = rememberCustomer()

  function setCustomerData(record: CustomerData | null) {
    customerData.value = record
    isOfSameCustomer = rememberCustomer()
  }

  /** A record that the server has just given: with it the client takes the customer for logged in. */
  function setupCustomerData(record: CustomerData) {
    useCountryStore().setCountryCode(record.phoneCountryIsoCode || record.country || '')
    if (record.personalAppDomain) void handleDomainUpdates({ personalDomain: record.personalAppDomain })
    setCustomerData(record)
    auth.setLoggedIn(true)
  }

  /** What has changed here since a record was asked for, for each one that is under way. */
  const changesSinceRequest = new Set<Partial<CustomerData>>()

  function updateLocalCustomerData(changes: Partial<CustomerData>) {
    if (!auth.isLoggedIn || !customerData.value) return
    setCustomerData({ ...customerData.value, ...changes })
    for (const newer of changesSinceRequest) Object.assign(newer, changes)
  }

  /** Without it, a switch that is tapped during a refresh would jump back to what the server held before the tap. */
  async function keepChangesDuring(request: Promise<CustomerData | null>): Promise<CustomerData | null> {
    // A choice that is still being saved is newer, too.
    const newer: Partial<CustomerData> = savedPolicy ? { priceChangePolicy: chosenPolicy } : {}
    changesSinceRequest.add(newer)
    try {
      const record = await request
      return record && record.customerLogin === values.login.value ? { ...record, ...newer } : record
    } finally {
      changesSinceRequest.delete(newer)
    }
  }

  function setForcedVerificationType(type: VerificationType | null) {
    forcedVerificationType.value = type
  }

  /** The record stays as it is; who needs the new one loads it. */
  async function updateCustomerData(changes: UpdateUserDataRequest): Promise<void> {
    const { address, city, phone, emailSubscription, nickname } = values
    const held: UpdateUserDataRequest = {
      address: address.value,
      city: city.value,
      phone: phone.value,
      subscribe: String(emailSubscription.value),
      nickname: nickname.value,
    }
    await doUpdateCustomerData(getApiClient(), (data) => data.mutations.customer.updateUserData, {
      options: { ...held, ...changes },
    })
  }

  async function loadCustomerPhone({ silent }: { silent?: boolean | undefined } = {}): Promise<void> {
    const isSameCustomer = rememberCustomer()
    const answer = await getUserDataPhone(
      getApiClient(),
      (data) => data.queries.customer.getUserData,
      { options: {} },
      { silent },
    )
    if (!answer.customerData || !isSameCustomer()) return
    const { phone, phoneCountryIsoCode } = answer.customerData
    updateLocalCustomerData({ phone, phoneCountryIsoCode })
  }

  const policyChoices = useSessionRequestOrder()
  let chosenPolicy: PriceChangePolicy = PriceChangePolicy.DENY_CHANGES
  /** What the server holds while a choice is being saved; a record that is loaded meanwhile may be older. */
  let savedPolicy: PriceChangePolicy | null = null
  useSessionEnd(() => (savedPolicy = null))

  const saveChosenPolicy = useSavingInTurn(async () => {
    const policy = chosenPolicy
    const isSameCustomer = rememberCustomer()
    await doSavePriceChangePolicy(getApiClient(), (data) => data.mutations.customer.savePriceChangePolicy, {
      options: policy,
    })
    if (isSameCustomer()) savedPolicy = policy
  })

  /** The customer sees the new choice at once, and the old one again when it could not be saved. Never fails. */
  async function savePriceChangePolicy(policy: PriceChangePolicy): Promise<void> {
    const isLastChoice = policyChoices.supersede()
    chosenPolicy = policy === PriceChangePolicy.UNDEFINED ? PriceChangePolicy.DENY_CHANGES : policy
    savedPolicy ??= values.priceChangePolicy.value
    updateLocalCustomerData({ priceChangePolicy: chosenPolicy })
    await saveChosenPolicy().catch(noop)
    if (!isLastChoice()) return
    updateLocalCustomerData({ priceChangePolicy: savedPolicy })
    savedPolicy = null
  }

  /** The amounts and the MAX switch are saved apart, often at once: neither may put back an old state of the other. */
  function changeFastBets(known: FastBets, changes: Partial<FastBets>) {
    updateLocalCustomerData({ fastBets: { ...(values.fastBets.value ?? known), ...changes } })
  }

  async function saveFastBetValues(fastBets: FastBets): Promise<DoSaveFastBetsData> {
    const isSameCustomer = rememberCustomer()
    const answer = await doSaveFastBets(getApiClient(), (data) => data.mutations.customer.saveFastBets, {
      options: fastBets.values,
    })
    if (answer.result === 'OK' && isSameCustomer()) changeFastBets(fastBets, { values: fastBets.values })
    return answer
  }

  const maxChoices = useSessionRequestOrder()
  let isMaxChosen = false
  const saveChosenMax = useSavingInTurn(() =>
    doSaveShowMaxFastBet(getApiClient(), (data) => data.mutations.customer.saveShowMaxFastBet, {
      options: { show: isMaxChosen },
    }),
  )

  async function saveShowMaxFastBet(fastBets: FastBets): Promise<void> {
    const isLastChoice = maxChoices.supersede()
    isMaxChosen = Boolean(fastBets.showMax)
    updateLocalCustomerData({ fastBets })
    try {
      await saveChosenMax()
      if (isLastChoice()) changeFastBets(fastBets, { showMax: isMaxChosen })
    } catch (error) {
      if (isLastChoice()) changeFastBets(fastBets, { showMax: !isMaxChosen })
      throw error
    }
  }

  return {
    customerData,
    forcedVerificationType,
    ...values,
    showSlipOnFirstAdded,
    isOfSameCustomer: () => isOfSameCustomer(),
    setCustomerData,
    setupCustomerData,
    updateLocalCustomerData,
    keepChangesDuring,
    setForcedVerificationType,
    updateCustomerData,
    loadCustomerPhone,
    savePriceChangePolicy,
    saveFastBetValues,
    saveShowMaxFastBet,
  }
})
