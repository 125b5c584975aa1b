/*
 * Keeps the customer's balances and takes them from two sources: whole answers fetched by
 * `loadData`, and single changes pushed over the web socket to `receive`. Both end in `setBalance`
 * and `setBonusBalance`, which compare timestamps, so the order of arrival does not matter. An
 * answer also sets the currency and lists deposits, which are passed on to the attribution and
 * analytics services. The end of the session empties the wallets.
 */
import {
  BalanceWalletType,
  doAppsFlyerQualifiedDepositsReported,
  getBalance,
  type BalanceChange,
  type DepositMetric,
} from '@/api'
import { getApiClient, useWebSocketSubscriptions } from '@/api/client'
import { logger } from '@/core/logging'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useThemeStore } from '@/core/app/ui-state/theme'
import { toTwoDecimalsString } from '@/core/utils/text'
import { useAnalytics } from '@/device/services/analytics'
import { useAppsFlyer } from '@/device/services/attribution'
import { defineStore, storeToRefs } from 'pinia'
import { computed, shallowRef, watch } from 'vue'
import { useCustomerDataStore } from '../state/customerData.store'
import { useCustomerMemory, useSessionEnd } from '../state/sessionEnd'
import { useCurrencyStore } from './currency.store'

export interface WalletBalance {
  readonly balance: number
  readonly lastModifiedAt: number
}

const pollingInterval = 5000

/** The customer's money. New deposits are told to those who want to know what brought the customer here. */
export const useCustomerFinanceStore = defineStore('customer-finance', () => {
  const siteConfig = useSiteConfigStore()
  const customer = useCustomerDataStore()
  const currencies = useCurrencyStore()
  const rememberCustomer = useCustomerMemory()

  /** Null until the server has named it: that is no empty wallet. */
  const mainWallet = shallowRef<WalletBalance | null>(null)
  /** The last word on wallets that the stores of the bonuses keep; they follow it. */
  const bonusWallet = shallowRef<WalletBalance | null>(null)
  const cashbackBalance = shallowRef<number | null>(null)
  // Lives as long as the store. The end of a session does not empty it, so a payment already
  // reported is not reported again after a new login.
  const reportedPayments = new Set<number | null>()

  // Reads 0 both for an empty wallet and for one not named yet; `mainWallet` tells the two apart.
  const balance = computed(() => mainWallet.value?.balance ?? 0)
  const formattedBalance = computed(() => toTwoDecimalsString(balance.value))
  const isAddBalanceButtonAsCurrency = computed(
    () => siteConfig.payments?.balanceButtonCurrencies?.includes(currencies.currency) ?? false,
  )
  // The limit itself is not low: with a limit of 100, a balance of 99 is low and 100 is not. A
  // currency without a limit never counts as low.
  const isLowBalance = computed(() => {
    const limit = siteConfig.payments?.lowBalanceAmounts?.find(({ currency }) => currency === currencies.currency)
    return limit !== undefined && limit.value > balance.value
  })

  // Setting the wallets to null also drops their timestamps. Otherwise the next customer's
  // balance, if last changed earlier, would lose to the previous customer's.
  useSessionEnd(() => {
    mainWallet.value = null
    bonusWallet.value = null
    cashbackBalance.value = null
  })

  /** Balances come by several ways that overtake each other; the newest stays, whatever arrives last. */
  function setBalance(value: number, timestamp: number) {
    // With a wallet stamped 200, a change stamped 150 is dropped, and so is another stamped 200;
    // 201 replaces it.
    if (timestamp > (mainWallet.value?.lastModifiedAt ?? 0)) {
      mainWallet.value = { balance: value, lastModifiedAt: timestamp }
    }
  }

  function setBonusBalance(value: number, timestamp: number) {
    if (timestamp > (bonusWallet.value?.lastModifiedAt ?? 0)) {
      bonusWallet.value = { balance: value, lastModifiedAt: timestamp }
    }
  }

  async function loadData(silent?: boolean): Promise<void> {
    // Taken before the request, so that an answer arriving after a change of customer is thrown
    // away whole, with its currency and deposits.
    const isSameCustomer = rememberCustomer()
    const answer = await getBalance(getApiClient(), (data) => data.queries.finance.getBalance, {}, { silent })
    if (!isSameCustomer()) return
    // An answer without a time counts as 0, which is not newer than even an unset wallet, so its
    // balances are not taken over.
    const changedAt = answer.lastModifiedAt ?? 0
    if (answer.balance !== null) setBalance(answer.balance, changedAt)
    // Has to come before `reportDeposits`, which reads the currency from that store for analytics.
    if (answer.currency) currencies.setCurrency(answer.currency)
    reportDeposits(answer.depositMetrics ?? [])
    if (answer.cbcBalance !== null) setBonusBalance(answer.cbcBalance, changedAt)
    // Has no timestamp to compare, so the latest answer to arrive wins.
    if (answer.cashbackBalance !== null) cashbackBalance.value = answer.cashbackBalance
  }

  /** The server lists a deposit in every answer until it has noticed that the deposit was reported. */
  function reportDeposits(deposits: readonly DepositMetric[]) {
    for (const { paymentId, paymentSystemId, systemAmount, firstDeposit } of deposits) {
      if (reportedPayments.has(paymentId)) continue
      // Marked before anything is sent, so the next poll, which may list the same payment, does
      // not report it twice.
      reportedPayments.add(paymentId)
      const { login, country } = customer
      const { firstTheme, theme } = useThemeStore()
      const method = paymentSystemId ?? ''
      const price = systemAmount ?? 0
      const isFirstDeposit = firstDeposit ?? false
      void useAppsFlyer().trackDeposit({ login, country, method, price, isFirstDeposit })
      useAnalytics().makeDeposit({
        systemAmount: price,
        paymentId: paymentId ?? '',
        paymentSystemId: method.toLowerCase(),
        firstDeposit: isFirstDeposit,
        userId: login,
        currency: currencies.currency,
        firstTheme,
        theme,
      })
    }
  }

  function receive(change: BalanceChange) {
    const { walletTypeId, availableBalance, date } = change
    // Comes first, so that null, undefined or NaN never reaches a wallet. A change to the betting
    // wallet matches no branch below and is ignored without an error; an unknown type is logged.
    if (!Number.isFinite(availableBalance)) logger.error('A balance was pushed without an amount', change)
    else if (walletTypeId === BalanceWalletType.MAIN) setBalance(availableBalance, date)
    else if (walletTypeId === BalanceWalletType.CBC) setBonusBalance(availableBalance, date)
    else if (walletTypeId !== BalanceWalletType.BETTING) {
      logger.error(`Unsupported balance type: ${String(walletTypeId)}`, change)
    }
  }

  useWebSocketSubscriptions().subscribeAuthorized({
    method: 'onBalanceChange',
    onMessage: ({ onBalanceChange }) => receive(onBalanceChange),
    // Missing settings count as switched off.
    isEnabled: () => siteConfig.webSockets?.isBalanceEnabled ?? false,
    polling: { timeout: pollingInterval, callback: loadData },
  })

  async function reportQualifiedDeposit() {
    void useAppsFlyer().trackDepositQualified({ login: customer.login })
    try {
      await doAppsFlyerQualifiedDepositsReported(
        getApiClient(),
        (data) => data.mutations.finance.setDepositMetricsNotified,
        { options: {} },
      )
    } catch (error) {
      // Nobody awaits this function, so an error let through here would become an unhandled
      // rejection.
      logger.info(`AppsFlyer trackDepositQualified: ${String(error)}`)
    }
  }
  watch(
    () => customer.isAppsFlyerDepositQualified,
    (isQualified) => {
      // `immediate` covers a customer who is already qualified when the store is created. After
      // that, the report goes out only when the flag turns true again.
      if (isQualified) void reportQualifiedDeposit()
    },
    { immediate: true },
  )

  return {
    balance,
    formattedBalance,
    isAddBalanceButtonAsCurrency,
    isLowBalance,
    mainWallet,
    bonusWallet,
    cashbackBalance,
    setBalance,
    loadData,
  }
})

export function useBalance() {
  const { balance } = storeToRefs(useCustomerFinanceStore())
  return { balance }
}
