import type { Analytics } from './reports'

const limit = 200
let reports: Analytics | undefined
let waiting: ((tell: Analytics) => void)[] = []

const later =
  <Name extends keyof Analytics>(name: Name) =>
  (...details: Parameters<Analytics[Name]>): void => {
    const tell = (analytics: Analytics) => (analytics[name] as (...all: typeof details) => void)(...details)
    if (reports) return tell(reports)
    waiting.push(tell)
    if (waiting.length > limit) waiting.shift()
    return undefined
  }

const analytics: Analytics = {
  push: later('push'),
  clickMap: later('clickMap'),
  phoneCall: later('phoneCall'),
  sendModalErrorMessage: later('sendModalErrorMessage'),
  navigationItemClick: later('navigationItemClick'),
  loginSuccess: later('loginSuccess'),
  yandexZInit: later('yandexZInit'),
  registrationStart: later('registrationStart'),
  registrationSuccess: later('registrationSuccess'),
  makeDeposit: later('makeDeposit'),
  visitSportEvent: later('visitSportEvent'),
}

/**
 * Reports what customers do. Nothing comes back and nothing fails, whatever the trackers do. So the first screen need
 * not bring their code: what is reported before that has come waits for it.
 */
export function useAnalytics(): Analytics {
  return analytics
}

/** Without any, as at the start, everything waits again. */
export function provideReports(provided?: Analytics): void {
  reports = provided
  const early = waiting
  waiting = []
  if (provided) for (const tell of early) tell(provided)
}
