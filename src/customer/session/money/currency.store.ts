/*
 * Decides the currency and the locale in which amounts are written, and hands both to
 * `formatMoneyAmount`. A logged-in customer's currency comes in through `setCurrency`, a guest's
 * from the root store, and the end of a session puts the default back. Everything else is
 * computed, so a change of login, language or settings carries through by itself.
 */
import { useI18nLocale } from '@/core/app/i18n'
import { logger } from '@/core/logging'
import { useRootStore } from '@/core/app/stores/root'
import { useAuthStore } from '@/core/app/stores/session'
import { defineStore, storeToRefs } from 'pinia'
import { computed, shallowRef } from 'vue'
import { useSessionEnd } from '../state/sessionEnd'
import { DEFAULT_CURRENCY, getCurrencySymbol } from './currencies'
import { DEFAULT_MONEY_LOCALE, formatMoneyAmount, type MoneyFormat } from './formatMoneyAmount'

function isSupportedLocale(locale: string): boolean {
  try {
    // The constructor throws a RangeError on a malformed tag such as `en_US`. A well-formed tag
    // that it has no data for passes.
    return Boolean(new Intl.NumberFormat(locale))
  } catch (error) {
    logger.error('Not supported locale, check formatMoneyLocale settings in language configuration.', error)
    return false
  }
}

/** Which currency amounts are in when nothing else is said, and how they are written. */
export const useCurrencyStore = defineStore('currency', () => {
  const auth = useAuthStore()
  const root = useRootStore()
  const { lang } = useI18nLocale()

  const accountCurrency = shallowRef(DEFAULT_CURRENCY)
  // The next customer's record may come later than their login.
  useSessionEnd(() => setCurrency(DEFAULT_CURRENCY))
  const currency = computed(
    () => (auth.isLoggedIn ? accountCurrency.value : root.defaultUICurrency) || DEFAULT_CURRENCY,
  )
  const formattedCurrency = computed(() => getCurrencySymbol(currency.value))
  const currencyLocale = computed(() => {
    const wanted = [root.formatMoneyLocale, lang.value.toLowerCase()]
    // The configured locale wins over the language, and an empty one is skipped without an error
    // in the log.
    return wanted.find((locale) => locale && isSupportedLocale(locale)) ?? DEFAULT_MONEY_LOCALE
  })

  function setCurrency(code: string) {
    accountCurrency.value = code
  }

  function formatMoney(amount: number, format: MoneyFormat = {}): string {
    const { locale = currencyLocale.value, currency: code = currency.value } = format
    // `locale` and `currency` come after the spread, so an explicit undefined in `format` cannot
    // wipe out the defaults.
    return formatMoneyAmount(amount, { ...format, locale, currency: code })
  }

  return { currency, formattedCurrency, currencyLocale, setCurrency, formatMoney }
})

export function useCurrency() {
  const { currency } = storeToRefs(useCurrencyStore())
  return { currency }
}

export function useFormatMoney() {
  return useCurrencyStore().formatMoney
}
