import type { RouteRecord } from '../record'
import { affiliateRoutes } from './affiliate'
import { applicationRoutes } from './application'
import { bonusesAndHistoryRoutes } from './bonusesAndHistory'
import { contentRoutes } from './content'
import { errorsRoutes } from './errors'
import { faqRoutes } from './faq'
import { homeRoutes } from './home'
import { identificationRoutes } from './identification'
import { loginRoutes } from './login'
import { paymentsRoutes } from './payments'
import { profileRoutes } from './profile'
import { promotionsRoutes } from './promotions'
import { quickBetsRoutes } from './quickBets'
import { referralRegistrationRoutes } from './referralRegistration'
import { responsibleGamblingRoutes } from './responsibleGambling'
import { sportlineRoutes } from './sportline'
import { supportRoutes } from './support'
import { twoFactorRoutes } from './twoFactor'

/** Between patterns of equal rank the earlier one answers, so the order matters. */
export const mainRoutes: readonly RouteRecord[] = [
  ...loginRoutes,
  ...promotionsRoutes,
  ...contentRoutes,
  ...profileRoutes,
  ...twoFactorRoutes,
  ...responsibleGamblingRoutes,
  ...faqRoutes,
  ...paymentsRoutes,
  ...bonusesAndHistoryRoutes,
  ...affiliateRoutes,
  ...applicationRoutes,
  ...errorsRoutes,
]

/** The addresses of the features, in the order in which start-up adds them behind the main table. */
export const featureRoutes: readonly (readonly RouteRecord[])[] = [
  quickBetsRoutes,
  supportRoutes,
  homeRoutes,
  referralRegistrationRoutes,
  sportlineRoutes,
  identificationRoutes,
]
