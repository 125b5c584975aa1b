export {
  AppsFlyerEvent,
  getAppsFlyerUID,
  provideAttributedCustomer,
  startAttribution,
  useAppsFlyer,
} from './useAppsFlyer'
