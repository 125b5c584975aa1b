/*
 * Gives live, gap-free views of two blocks of the site configuration. Each view has one computed
 * ref for every name in its table of defaults, and each ref reads the store again when the
 * configuration changes. A view can therefore be taken before its block is there, and shows the
 * defaults until then.
 */
import type { PaymentsConfig, WebSocketsConfig } from '@/api'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { computed, type ComputedRef } from 'vue'

type Settings<Block> = { readonly [Name in keyof Block]: NonNullable<Block[Name]> }
type LiveSettings<Block> = { readonly [Name in keyof Block]: ComputedRef<NonNullable<Block[Name]>> }

const paymentsDefaults: Settings<PaymentsConfig> = {
  paymentsListsReloadTimeout: 300_000,
  lowBalanceAmounts: [],
  isInteracEnabled: false,
  isNoMethodMessageEnabled: false,
  isExpirationValidationDisabled: false,
  balanceButtonCurrencies: [],
  depositMetricsRequestDelay: 0,
  isCcTokensEnabled: false,
  isPaymentsMinAmountSuggestionEnabled: false,
}

const webSocketsDefaults: Settings<WebSocketsConfig> = {
  isEnabled: false,
  isBalanceEnabled: false,
  isCashbackEnabled: false,
  isLoyaltyUpdateEnabled: false,
  isCbcBonusWithdrawalAmountEnabled: false,
  isOnDepositEnabled: false,
  isSocketStickyBonusStatus: false,
  isLoyaltyProgramEnabled: false,
}

/** The server's 0 for a time means that none is set. */
function follow<Block extends object>(
  getBlock: () => Block | null | undefined,
  defaults: Settings<Block>,
): LiveSettings<Block> {
  // The names come from the defaults and not from the block, which may be null at this moment; a
  // setting without an entry in the table is missing from the view.
  const names = Object.keys(defaults) as (keyof Block)[]
  // With `||` a 0, like null, gives way to the default: a `paymentsListsReloadTimeout` of 0
  // becomes 300000. An empty list is truthy and stays.
  return Object.fromEntries(
    names.map((name) => [name, computed(() => getBlock()?.[name] || defaults[name])]),
  ) as LiveSettings<Block>
}

/** `paymentsListsReloadTimeout` is in milliseconds, `depositMetricsRequestDelay` in seconds. */
export function usePaymentsConfig(): LiveSettings<PaymentsConfig> {
  const siteConfig = useSiteConfigStore()
  return follow(() => siteConfig.payments, paymentsDefaults)
}

/** Which of the server's messages are switched on; `isEnabled` is for the socket as a whole. */
export function useWebSocketsConfig(): LiveSettings<WebSocketsConfig> {
  const siteConfig = useSiteConfigStore()
  return follow(() => siteConfig.webSockets, webSocketsDefaults)
}
