export { useYandexMetrika, type AnalyticsParameters, type CounterConfig } from './counter'
export { GoogleTagManager } from './GoogleTagManager'
export {
  MetrikaEnterSource,
  MetrikaGoal,
  MetrikaHistorySource,
  MetrikaNavigationSource,
  MetrikaWithdrawalSource,
} from './names'
export { provideRetargetingEntries } from './retargeting'
export { reports, type Analytics } from './reports'
export { provideReports, useAnalytics } from './useAnalytics'
export { vCollect } from './vCollect'
