/*
 * Translates what happens to a customer into the form each tracker expects and passes it on.
 * Counter goals go through push, tag manager events through pushTag and retargeting orders through
 * trackRetargeting. Each of these calls is wrapped in quietly, so a tracker that throws neither
 * reaches the caller nor keeps the next tracker from hearing the report.
 */
import { ZetaDspType } from '@/api'
import { EnvKey, getEnv } from '@/core/env'
import { logger } from '@/core/logging'
import { useYandexMetrika, type AnalyticsParameters } from './counter'
import { GoogleTagManager } from './GoogleTagManager'
import { MetrikaGoal } from './names'
import { findNavigationClicks, type NavigationItem } from './navigationClicks'
import { trackRetargeting } from './retargeting'
import { toSportEventRecord, type SportEventVisit } from './sportEventRecord'

export interface LoginReport {
  loginMethod: string
  captchaType?: string | null | undefined
  loginTab: string
  userId: string
}

export interface CustomerReport {
  userId: string
  /**
   * Null, undefined and "" are all reported as "normal".
   */
  customerType?: string | null | undefined
  country?: string | null | undefined
  currentTheme?: string | undefined
}

export interface RegistrationReport {
  userId: string
  firstTheme: string
  theme: string
}

export interface DepositReport {
  systemAmount: number | string
  paymentId: string | number
  paymentSystemId: string | number
  firstDeposit: boolean
  userId: string
  currency: string
  firstTheme?: string
  theme?: string
}

/** What the application tells of its customers, and which tracker hears it. */
export const reports = {
  push(goal: string, parameters?: AnalyticsParameters): void {
    quietly(() => useYandexMetrika().triggerEvent(goal, parameters))
  },

  clickMap(record: AnalyticsParameters): void {
    reports.push(MetrikaGoal.CLICK_MAP, { clickCounter: record })
  },

  phoneCall(): void {
    reports.push(MetrikaGoal.Z_OPEN_SUPPORT_PAGE, { supportDetails: { callSupport: { clickPhoneNumber: true } } })
  },

  sendModalErrorMessage(dialog: { analyticsModalType?: string | undefined; confirmMessage?: unknown }): void {
    const { analyticsModalType, confirmMessage } = dialog
    if (analyticsModalType) reports.push(MetrikaGoal.MODAL_ERROR_MESSAGES, { [analyticsModalType]: confirmMessage })
  },

  navigationItemClick(item: NavigationItem, isLoggedIn?: boolean, source = 'default'): void {
    // clickMap is passed without its object, which works because the methods here refer to reports
    // and not to this.
    findNavigationClicks(item, isLoggedIn, source).forEach(reports.clickMap)
  },

  loginSuccess({ loginMethod, captchaType, loginTab, userId }: LoginReport): void {
    // Reading sessionStorage can itself throw where the browser denies storage, so the read is
    // inside the guard as well.
    quietly(() => {
      // Null when nothing was stored in this session; otherwise the stored string, not a boolean.
      const captchaChallengeWasShown = sessionStorage.getItem('captchaChallengeWasShown')
      const login = { captchaChallengeWasShown, captcha: captchaType, loginType: loginMethod, userId }
      reports.push(MetrikaGoal.Z_LOGGED_IN, { login: { ok: { [loginTab]: login } } })
    })
  },

  yandexZInit({ userId, customerType, country, currentTheme }: CustomerReport): void {
    reports.push(MetrikaGoal.Z_INIT, {
      userId,
      country,
      customerType: customerType || 'normal',
      type: { [getEnv(EnvKey.PLATFORM)]: getEnv(EnvKey.LAYOUT) },
      webVersion: getEnv('version'),
      ...(currentTheme ? { mode: currentTheme } : {}),
    })
  },

  registrationStart(): void {
    pushTag('customerRegistrationStart', {})
  },

  registrationSuccess({ userId, firstTheme, theme }: RegistrationReport): void {
    const firstMode = firstTheme.toLowerCase()
    const mode = theme.toLowerCase()
    pushTag('customerRegistered', { userId })
    // From DARK to LIGHT this gives { dark: { registration: 'light' } }.
    reports.push(MetrikaGoal.Z_AB_TEST_NEW_USERS, { ab_test_light_mode: { [firstMode]: { registration: mode } } })
    reports.push(MetrikaGoal.Z_REGISTRATION, { registration: { ok: true, firstMode, mode } })
    quietly(() => trackRetargeting(ZetaDspType.REGISTRATION, { userId }))
  },

  /** A deposit that has arrived; the window in which it is paid is the in-app browser's. */
  makeDeposit({ systemAmount, paymentId, paymentSystemId, firstDeposit, userId, currency }: DepositReport): void {
    const deposit = { systemAmount, currency, paymentId, userId }
    // The payment system becomes part of the key: id 12 gives { dep12: { firstDeposit } }.
    reports.push(MetrikaGoal.Z_MAKE_DEPOSITE, { deposits: { ok: { [`dep${paymentSystemId}`]: { firstDeposit } } } })
    pushTag(firstDeposit ? 'customerFirstDeposit' : 'customerDeposit', deposit)
    // A first deposit is told as its own kind only, so entries for ordinary deposits do not hear
    // of it.
    quietly(() => trackRetargeting(firstDeposit ? ZetaDspType.FIRST_TIME_DEPOSIT : ZetaDspType.DEPOSIT, deposit))
  },

  visitSportEvent(visit: SportEventVisit): void {
    // Both trackers share one record, so neither is told if building it fails. pushTag has a guard
    // of its own, and a failing tag manager does not stop the retargeting.
    quietly(() => {
      const record = toSportEventRecord(visit)
      pushTag('sportEvent', record)
      trackRetargeting('sportsEvent', record)
    })
  },
}

export type Analytics = typeof reports

function pushTag(event: string, payload: object): void {
  quietly(() => GoogleTagManager.getInstance().push(event, payload))
}

/**
 * Catches what is thrown during the call; a promise that rejects later has to be handled where it
 * is made, as GoogleTagManager does for its script.
 */
function quietly(report: () => void): void {
  try {
    report()
  } catch (error) {
    logger.debug('[Analytics] A tracker has failed', error)
  }
}
