import { loadInBackground } from '@/core/async'
import type { PhoneCountry } from '@/core/utils/phone'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'

export interface CountryData extends PhoneCountry {
  name: string
  phonePrefix: number
  popular: boolean
}

const russia: CountryData = { code: 'RU', name: 'Россия', phonePrefix: 7, popular: false }

const countriesSchema = {
  type: 'array',
  items: {
    type: 'object',
    properties: {
      code: { type: 'string' },
      name: { type: 'string' },
      phonePrefix: { type: 'number' },
      popular: { type: 'boolean' },
    },
  },
}

/** The countries of phone fields, and the one that they begin with. */
export const useCountryStore = defineStore('country', () => {
  const countriesData = shallowRef<readonly CountryData[]>([russia])
  const geoIpCountryCode = shallowRef(russia.code)
  const selectedCode = shallowRef(russia.code)

  const currentCustomerCountryData = computed(
    () => countriesData.value.find(({ code }) => code === selectedCode.value) ?? countriesData.value[0] ?? russia,
  )
  const countryCode = computed(() => currentCustomerCountryData.value.code)

  function setCountryCode(code: string) {
    selectedCode.value = code
  }

  function setInitialCountryModuleData(given: { countriesData: readonly CountryData[]; countryCode: string }) {
    void reportStrangeCountries(given.countriesData)
    countriesData.value = [...given.countriesData]
    geoIpCountryCode.value = given.countryCode
    setCountryCode(given.countryCode)
  }

  return {
    countriesData,
    geoIpCountryCode,
    countryCode,
    currentCustomerCountryData,
    setCountryCode,
    setInitialCountryModuleData,
  }
})

/** A list with a fault is better than none, so it is only reported. The first page does without the validator. */
async function reportStrangeCountries(countries: readonly CountryData[]) {
  const { isValidByJsonSchema } = await loadInBackground(() => import('@/core/guards/isValidByJsonSchema'))
  isValidByJsonSchema(countries, countriesSchema)
}
