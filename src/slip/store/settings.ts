import type { SaveBetSlipConfigurationRequest } from '@/api'
import { useCustomerDataStore, useCustomerMemory, useUserStore } from '@/customer/session'
import { sendSlipConfiguration } from '../api'
import { StakeInputErrorKind, validateAmountInput } from '../rules/stakeText'
import type { SlipContext } from './context'

/** The customer's settings of the slip, and the field in which the standard bet is edited. */
export function useSettings({ state, getters }: SlipContext) {
  const customer = useCustomerDataStore()
  const rememberCustomer = useCustomerMemory()

  /** The slip follows at once; the record that is loaded afterwards undoes a change that could not be saved. */
  async function saveBetSlipConfiguration(changes: Partial<SaveBetSlipConfigurationRequest>): Promise<void> {
    if (!getters.isLoggedIn || !customer.customerData) return
    const settings = {
      showSlipOnFirstAdded: changes.showSlipOnFirstAdded ?? customer.showSlipOnFirstAdded,
      sameStakeForSingleByDefault: changes.sameStakeForSingleByDefault ?? customer.sameStakeForSingleByDefault,
      useStandardBet: changes.useStandardBet ?? customer.useStandardBet,
      standardBetAmount: changes.standardBetAmount ?? customer.standardBetAmount,
    }
    const isNewAmount = settings.standardBetAmount !== customer.standardBetAmount
    const isSameCustomer = rememberCustomer()
    customer.updateLocalCustomerData(settings)
    try {
      await sendSlipConfiguration(settings)
      if (isNewAmount && isSameCustomer()) state.standardBetAmountIsSaved = true
    } finally {
      if (isSameCustomer()) void useUserStore().loadCustomerData()
    }
  }

  function onStandardBetFocus() {
    state.standardBetAmountValue = String(getters.standardBetAmount || '')
    state.standardBetAmountIsSaved = false
  }

  function onStandardBetInput(input: string) {
    const limits = getters.standardBetLimitations
    state.standardBetInputErrorKind = validateAmountInput({ input, isRequired: false, ...limits })
    state.standardBetAmountValue = input
  }

  async function onStandardBetBlur(): Promise<void> {
    const wasValid = state.standardBetInputErrorKind === StakeInputErrorKind.NONE
    onStandardBetInput(state.standardBetAmountValue)
    const standardBetAmount = Number(state.standardBetAmountValue)
    if (!wasValid || !getters.useStandardBet || standardBetAmount === (getters.standardBetAmount ?? 0)) return
    await saveBetSlipConfiguration({ standardBetAmount })
  }

  function clearEditStandardBet() {
    state.standardBetInputErrorKind = StakeInputErrorKind.NONE
    state.standardBetAmountValue = ''
  }

  function setLocalSameStakeForSingles(isSame: boolean) {
    state.localSameStakeForSingles = isSame
  }

  return {
    saveBetSlipConfiguration,
    setLocalSameStakeForSingles,
    onStandardBetFocus,
    onStandardBetInput,
    onStandardBetBlur,
    clearEditStandardBet,
  }
}
