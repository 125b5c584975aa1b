import { logger } from '@/core/logging'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { getNativeAppConfig, getPhonePlugins, inTime } from '@/device/plugins'

export enum AppsFlyerEvent {
  SportBet = 'af_sport_bet',
  Registration = 'af_complete_registration',
  FirstDeposit = 'af_first_deposit',
  Deposit = 'af_deposit',
  DepositQualified = 'af_deposit_qualified',
}

export interface SportBetReport {
  price: number
  odds: number
  betId: string
  count: number
  place: string
  currency: string
  login: string
  sportName: string
}

export interface RegistrationAttribution {
  login: string
  country: string
}

export interface DepositAttribution extends RegistrationAttribution {
  isFirstDeposit: boolean
  method: string
  price: number | string
}

let readCustomer = (): { isAppsFlyerEnabled: boolean } => ({ isAppsFlyerEnabled: false })

/** The customer's record says whether their events may be told; the owner of the record makes it known here. */
export function provideAttributedCustomer(read: typeof readCustomer): void {
  readCustomer = read
}

/** A build without an account at the service neither starts it nor sends anything. */
function getAttribution() {
  return getNativeAppConfig().appsFlyer.developerKey ? getPhonePlugins().attribution : undefined
}

export async function startAttribution(): Promise<void> {
  const { appId, appsFlyer } = getNativeAppConfig()
  try {
    const isDebug = ['rc', 'dev'].includes(appId.split('.').at(-1) ?? '')
    await inTime(getAttribution()?.start({ developerKey: appsFlyer.developerKey, isDebug }))
  } catch (error) {
    logger.warn('[Attribution] Failed to start', error)
  }
}

/** "" when the phone has none. */
export async function getAppsFlyerUID(): Promise<string> {
  try {
    return (await inTime(getAttribution()?.getDeviceId())) ?? ''
  } catch {
    return ''
  }
}

const tracker = {
  trackSportBet: (report: SportBetReport) => track(AppsFlyerEvent.SportBet, report),
  trackRegistration: (report: RegistrationAttribution) => track(AppsFlyerEvent.Registration, report),
  trackDeposit: (report: DepositAttribution) =>
    track(report.isFirstDeposit ? AppsFlyerEvent.FirstDeposit : AppsFlyerEvent.Deposit, report),
  trackDepositQualified: (report: { login: string }) => track(AppsFlyerEvent.DepositQualified, report),
}

/** Tells the service that brought the customer here what became of them. Nobody needs to wait, and nothing fails. */
export function useAppsFlyer(): typeof tracker {
  return tracker
}

async function track(event: AppsFlyerEvent, values: object): Promise<void> {
  try {
    const isWanted =
      useAuthStore().isLoggedIn &&
      readCustomer().isAppsFlyerEnabled &&
      useSiteConfigStore().appsFlyerSupportedSdkEvents.includes(event)
    if (isWanted) await getAttribution()?.sendEvent(event, values)
  } catch (error) {
    logger.warn(`[Attribution] Failed to send "${event}"`, error)
  }
}
