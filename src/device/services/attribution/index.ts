export {
  AppsFlyerEvent,
  getAppsFlyerUID,
  provideAttributedCustomer,
  startAttribution,
  useAppsFlyer,
  type DepositAttribution,
  type RegistrationAttribution,
  type SportBetReport,
} from './useAppsFlyer'
