// What customers have set on their own play, and whether a bet or a deposit goes against it.

export const day = 86_400_000

/** Periods are the last so many days, not those of the calendar. */
export const periods = {
  DAILY: { name: 'dailyLimit', updatableAt: 'dailyUpdatableAt', days: 1 },
  WEEKLY: { name: 'weeklyLimit', updatableAt: 'weeklyUpdatableAt', days: 7 },
  MONTHLY: { name: 'monthlyLimit', updatableAt: 'monthlyUpdatableAt', days: 30 },
} as const

type Period = (typeof periods)[keyof typeof periods]

export interface Limits {
  limits: Record<Period['name'], number | null>
  limitsUpdatableAt: Record<Period['updatableAt'], number | null>
}

export interface SelfExclusion {
  from: number | null
  until: number | null
}

export const selfExcludedText = {
  ru: 'Действует самоисключение: ставки и пополнения недоступны',
  en: 'You have excluded yourself: no bets and no deposits',
}

export const isSelfExcluded = ({ selfExclusion }: { selfExclusion: SelfExclusion }, now: number): boolean =>
  (selfExclusion.until ?? 0) > now

/** `totalSince` gives what was spent after a moment, the new amount included. */
export function exceedsLimits({ limits }: Limits, now: number, totalSince: (moment: number) => number): boolean {
  return Object.values(periods).some(({ name, days }) => {
    const limit = limits[name]
    return limit !== null && totalSince(now - days * day) > limit
  })
}
