/*
 * Saves the customer's slip settings and drives the edit field for the standard bet. A save first
 * puts the full set of settings into shared state and the local customer record, then sends it in
 * turn, and reloads the customer afterwards. The field goes through focus, input and blur, and
 * only blur can start a save.
 */
import type { SaveBetSlipConfigurationRequest } from '@/api'
import { freshRead } from '@/api/client'
import {
  useCustomerDataStore,
  useCustomerMemory,
  useSavingInTurn,
  useSessionEnd,
  useUserStore,
} from '@/customer/session'
import { sendSlipConfiguration } from '../api'
import { StakeInputErrorKind, validateAmountInput } from '../rules/stakeText'
import type { SlipContext } from './context'

/** The customer's settings of the slip, and the field in which the standard bet is edited. */
export function useSettings({ state, getters }: SlipContext) {
  const customer = useCustomerDataStore()
  const rememberCustomer = useCustomerMemory()

  // A choice still unsaved when the session ends is dropped.
  useSessionEnd(() => (state.unsavedSettings = null))
  // Reads the settings when the turn comes, not when it was requested, so a waiting save sends the
  // latest choice, or nothing once that is null.
  const saveInTurn = useSavingInTurn(async () => state.unsavedSettings && sendSlipConfiguration(state.unsavedSettings))

  /** The slip follows at once; the record that is loaded afterwards undoes a change that could not be saved. */
  async function saveBetSlipConfiguration(changes: Partial<SaveBetSlipConfigurationRequest>): Promise<void> {
    if (!getters.isLoggedIn || !customer.customerData) return
    // With ?? an explicit false or 0 counts as a change; only null or undefined falls back to the
    // current value.
    const settings = {
      showSlipOnFirstAdded: changes.showSlipOnFirstAdded ?? getters.showSlipOnFirstAdded,
      sameStakeForSingleByDefault: changes.sameStakeForSingleByDefault ?? getters.sameStakeForSingles,
      useStandardBet: changes.useStandardBet ?? getters.useStandardBet,
      standardBetAmount: changes.standardBetAmount ?? getters.standardBetAmount,
    }
    // Compared before the local record is updated, because afterwards the getter may already give
    // the new amount.
    const isNewAmount = settings.standardBetAmount !== getters.standardBetAmount
    const isSameCustomer = rememberCustomer()
    state.unsavedSettings = settings
    customer.updateLocalCustomerData(settings)
    try {
      await saveInTurn()
      if (isNewAmount && isSameCustomer()) state.standardBetAmountIsSaved = true
      if (state.unsavedSettings === settings) customer.updateLocalCustomerData(settings)
    } finally {
      // Compares by identity: if a second save began meanwhile, its object is in the state, and
      // the first leaves clearing and reloading to it. This also runs after a failed save.
      if (state.unsavedSettings === settings) {
        state.unsavedSettings = null
        void useUserStore().loadCustomerData(freshRead(false))
      }
    }
  }

  function onStandardBetFocus() {
    // An amount of 0 or null shows as an empty field.
    state.standardBetAmountValue = String(getters.standardBetAmount || '')
    state.standardBetAmountIsSaved = false
  }

  function onStandardBetInput(input: string) {
    const limits = getters.standardBetLimitations
    state.standardBetInputErrorKind = validateAmountInput({ input, isRequired: false, ...limits })
    state.standardBetAmountValue = input
  }

  async function onStandardBetBlur(): Promise<void> {
    // Taken before the next call, which overwrites the error kind.
    const wasValid = state.standardBetInputErrorKind === StakeInputErrorKind.NONE
    onStandardBetInput(state.standardBetAmountValue)
    const standardBetAmount = Number(state.standardBetAmountValue)
    // An empty field counts as 0: with 5 saved, clearing it saves 0, while with nothing saved it
    // sends nothing.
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
