import { onScopeDispose, shallowReadonly, shallowRef, watch } from 'vue'
import { RequestOrder, Timer } from '@/core/async'
import { useAddressModule } from './address.module'
import type { AddressPrediction } from './autocompleteAddressApi'

interface SearchArea {
  countryCode?: string | undefined
  isCityType?: boolean | undefined
}

/** A lookup begins when the typing has rested for this long. */
const restTime = 500

/** The suggestions for one field. Only the answer to its latest lookup counts, and none that was called off. */
export function useAddressPredictions(area: Readonly<SearchArea>) {
  const { actions } = useAddressModule()
  const predictions = shallowRef<readonly AddressPrediction[]>([])
  let timer = 0
  const lookups = new RequestOrder()

  async function lookUp(address: string) {
    const isLatest = lookups.supersede()
    const types = [area.isCityType ? '(cities)' : 'address']
    const found = await actions.findAddressByQuery({ address, countryCode: area.countryCode, types })
    if (isLatest()) predictions.value = found
  }

  function handleAddressSearch(text: string) {
    Timer.clearTimeout(timer)
    timer = Timer.setTimeout(() => void lookUp(text), restTime)
  }

  function cancelSearch() {
    Timer.clearTimeout(timer)
    lookups.dropAll()
  }

  function clearPredictions() {
    cancelSearch()
    predictions.value = []
  }

  watch(() => area.countryCode, clearPredictions)
  onScopeDispose(cancelSearch)

  return { predictions: shallowReadonly(predictions), handleAddressSearch, cancelSearch, clearPredictions }
}
