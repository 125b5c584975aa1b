// What screens read many times while they are drawn: npx vitest bench --run --config tools/bench.config.ts
import { useI18n } from '@/core/app/i18n'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { createPinia, defineStore, setActivePinia } from 'pinia'
import { bench, describe } from 'vitest'
import { computed, shallowRef } from 'vue'

setActivePinia(createPinia())
const siteConfig = useSiteConfigStore()
const { $t } = useI18n()
const smallStore = defineStore('small', () => {
  const sum = shallowRef(5)
  return { text: computed(() => sum.value.toFixed(2)) }
})()

// Results go somewhere, or the engine may leave out the work.
const seen = { length: 0 }

// The first row is the measure: a cached value of a store that has no other.
describe('1,000 reads of', () => {
  const read = (what: string, getText: () => string) =>
    bench(what, () => {
      for (let count = 0; count < 1_000; count++) seen.length += getText().length
    })

  read('a computed value of a store', () => smallStore.text)
  read('a value of the site configuration', () => siteConfig.linkCdnUrl)
  read('a text', () => $t('DUV2_BETS'))
})
