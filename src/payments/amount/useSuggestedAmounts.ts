/*
 * Turns the limits into labelled amounts and a maximum, both read from one computed getFastSums
 * result, so they change together when the limits do.
 */
import { computed, type Ref } from 'vue'
import { useFormatMoney } from '@/customer/session'
import { getFastSums, type FastSumSources } from './fastSums'

/** The chips under the amount field. */
export function useSuggestedAmounts(limits: Readonly<Ref<FastSumSources>>) {
  const formatMoney = useFormatMoney()
  const fastSums = computed(() => getFastSums(limits.value))
  return {
    items: computed(() => fastSums.value.amounts.map((value) => ({ value, label: formatMoney(value) }))),
    maxValue: computed(() => fastSums.value.maxValue),
  }
}
