import type { FastBets } from '@/api'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useCurrencyStore, useCustomerDataStore, useSavingInTurn, useSessionEnd } from '@/customer/session'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { StakeInputErrorKind, validateAmountInput } from '../rules/stakeText'

/** One field of the editor. It has no verdict before it was checked for the first time. */
export interface FastBetInputItem {
  value: string
  error?: StakeInputErrorKind
  /** Valid, and not what was stored when the field was checked. */
  changed?: boolean
}

/** The amounts on the chips under a stake field, and their editor. */
export const useFastStakesStore = defineStore('FastBets', () => {
  const customer = useCustomerDataStore()
  const money = useCurrencyStore()
  const siteConfig = useSiteConfigStore()

  const defaultFastBetsSettings = computed((): FastBets => {
    const lists = siteConfig.slipBlock?.fastBets?.values
    const values = lists?.find(({ currency }) => currency === money.currency)?.values ?? []
    return { enabled: values.length > 0, values, showMax: false, minValue: null, maxValue: null }
  })
  const fastBetsSettings = computed(() => customer.fastBets ?? defaultFastBetsSettings.value)
  const fastBetsValues = computed(() => fastBetsSettings.value.values)
  const fastBetsOptions = computed(() =>
    fastBetsValues.value.map((value) => ({ value, label: money.formatMoney(value) })),
  )
  const isFastBetsEnabled = computed(() => fastBetsSettings.value.enabled)
  const fastBetsShowMax = computed(() => Boolean(fastBetsSettings.value.showMax))
  const minAvailableFastBet = computed(() => fastBetsSettings.value.minValue || 1)
  const maxAvailableFastBet = computed(() => fastBetsSettings.value.maxValue || null)

  const fastBetInputItems = shallowRef<readonly FastBetInputItem[]>([])
  const fastBetsSaved = shallowRef(false)
  /** What the fields held when one of them was last left. */
  let wanted: number[] = []
  let isEditedSince = false

  function initFastBetInputValues() {
    fastBetInputItems.value = fastBetsValues.value.map((amount) => ({ value: String(amount) }))
  }

  function clearFastBetInputValues() {
    fastBetInputItems.value = []
  }
  useSessionEnd(clearFastBetInputValues)

  function checkFastBetInputValues(texts = fastBetInputItems.value.map(({ value }) => value)) {
    const limits = { min: minAvailableFastBet.value, max: maxAvailableFastBet.value }
    fastBetInputItems.value = texts.map((value, place) => {
      const error = validateAmountInput({ input: value, isRequired: true, ...limits })
      const changed = error === StakeInputErrorKind.NONE && value !== String(fastBetsValues.value[place])
      return { value, error, changed }
    })
  }

  function handleFastBetValuesChange(texts: string[]) {
    fastBetsSaved.value = false
    isEditedSince = true
    checkFastBetInputValues(texts)
  }

  const saveWanted = useSavingInTurn(async () => {
    const values = wanted
    if (values.every((amount, place) => amount === fastBetsValues.value[place])) return
    const { result } = await customer.saveFastBetValues({ ...fastBetsSettings.value, values })
    // A field that was edited meanwhile is not saved, and must not get the mark.
    fastBetsSaved.value = result === 'OK' && !isEditedSince && String(values) === String(wanted)
  })

  /** A field that fails its check keeps the stored amount; the others are saved all the same. */
  async function handleFastBetValuesBlur() {
    // A field that is taken off the page with the focus reports its blur after the editor has closed.
    if (fastBetInputItems.value.length === 0) return
    checkFastBetInputValues()
    wanted = fastBetsValues.value.map((stored, place) => {
      const field = fastBetInputItems.value[place]
      return field?.error === StakeInputErrorKind.NONE ? Number(field.value) : stored
    })
    isEditedSince = false
    await saveWanted()
  }

  function handleFastBetMaxSwitch() {
    return customer.saveShowMaxFastBet({ ...fastBetsSettings.value, showMax: !fastBetsShowMax.value })
  }

  return {
    fastBetsOptions,
    isFastBetsEnabled,
    fastBetsShowMax,
    minAvailableFastBet,
    maxAvailableFastBet,
    fastBetInputItems,
    fastBetsSaved,
    initFastBetInputValues,
    clearFastBetInputValues,
    handleFastBetValuesChange,
    handleFastBetValuesBlur,
    handleFastBetMaxSwitch,
  }
})
