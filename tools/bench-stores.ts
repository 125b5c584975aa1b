// What stores and bus cost while prices change: npx vitest bench --run --config tools/bench.config.ts
import { AppBusEvent, useEventsBus } from '@/core/bus'
import {
  BaseModuleActions,
  BaseModuleGetters,
  BaseModuleMutations,
  BaseModuleState,
  createStoreModule,
  useStoreModule,
} from '@/core/app/stores/modules'
import { createPinia, setActivePinia } from 'pinia'
import { bench, describe } from 'vitest'
import { watch } from 'vue'

class PricesState extends BaseModuleState {
  /**
   * The array is frozen, so a price changes only when the property gets a new array. The 300
   * prices run from 1 to 3.99, as index 299 gives 1 + 2.99.
   */
  prices: readonly number[] = Object.freeze(Array.from({ length: 300 }, (_, index) => 1 + index / 100))
}
class PricesGetters extends BaseModuleGetters<PricesState> {
  get total(): number {
    return this.state.prices.reduce((total, price) => total + price, 0)
  }
}
class PricesMutations extends BaseModuleMutations<PricesState> {
  setPrice(changed: number, price: number): void {
    // Builds a new array of 300 prices for each change, a cost that the mutation benchmark
    // includes. An index outside the list changes no price, yet still replaces the array.
    this.state.prices = Object.freeze(this.state.prices.map((held, index) => (index === changed ? price : held)))
  }
}

// As many modules as the whole application will have, so that a cost which grows with their number shows.
setActivePinia(createPinia())
const modules = Array.from({ length: 34 }, (_, index) => {
  const module = createStoreModule(
    { state: PricesState, getters: PricesGetters, mutations: PricesMutations, actions: BaseModuleActions },
    `prices-${index}`,
  )
  return useStoreModule(() => module)
})
/**
 * The benchmarks read and change only the first module; the other 33 are there for their number.
 */
const { getters, mutations } = modules[0]!

// Results go somewhere, or the engine may leave out the work.
const seen = { number: 0 }
let price = 1

describe('store modules', () => {
  bench('1,000 reads of a getter', () => {
    for (let read = 0; read < 1_000; read++) seen.number += getters.total
  })

  // With `sync` the watcher runs inside the mutation, so the benchmark times the new sum as well.
  // Benchmarks run after this whole block has been set up, so the getter is already watched during
  // the reads above.
  watch(
    () => getters.total,
    (total) => (seen.number = total),
    { flush: 'sync' },
  )
  bench('a mutation with a watched getter over 300 prices', () => {
    // The price must differ on each run: with the same sum as before, the watcher would have
    // nothing to report.
    mutations.setPrice(7, ++price)
  })
})

describe('event bus', () => {
  const bus = useEventsBus()
  bus.initialize()
  for (let listener = 0; listener < 50; listener++) {
    bus.on(AppBusEvent.LAYOUT_CONTENT_SCROLL, ({ scrollTop }) => (seen.number = scrollTop))
  }
  bench('1,000 events for 50 listeners', () => {
    for (let scrollTop = 0; scrollTop < 1_000; scrollTop++) {
      bus.emit(AppBusEvent.LAYOUT_CONTENT_SCROLL, { scrollTop, offsetHeight: 800, scrollHeight: 9_000 })
    }
  })
  bench('100 calls to resynchronise 34 modules', async () => {
    for (let call = 0; call < 100; call++) bus.emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })
    // Gives microtasks queued by the 100 calls a turn within the timed run.
    await Promise.resolve()
  })
})
