export {
  AppsFlyerEvent,
  getAppsFlyerUID,
  setAttributedCustomer,
  startAttribution,
  useAppsFlyer,
  type DepositAttribution,
  type RegistrationAttribution,
  type SportBetReport,
} from './useAppsFlyer'
