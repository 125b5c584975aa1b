import { LimitPeriod } from '@/api'

export enum ResponsibleGamblingLimitsType {
  DEPOSIT = 'deposit',
  BET = 'bet',
  SELF_EXCLUSION = 'self-exclusion',
}

export type AmountLimitsType = ResponsibleGamblingLimitsType.BET | ResponsibleGamblingLimitsType.DEPOSIT

/** The keys of the server's limits, in the order of their forms. */
export const limitNames = ['dailyLimit', 'weeklyLimit', 'monthlyLimit'] as const
export type ResponsibleGamblingLimitName = (typeof limitNames)[number]

/** `title` and `error` are translation keys. */
export const periods = {
  dailyLimit: {
    type: LimitPeriod.DAILY,
    updatableAtKey: 'dailyUpdatableAt',
    title: 'DUV2_DAILY_LIMIT',
    error: 'DUV2_DAILY_LIMIT_ERROR_DESCR',
  },
  weeklyLimit: {
    type: LimitPeriod.WEEKLY,
    updatableAtKey: 'weeklyUpdatableAt',
    title: 'DUV2_WEEKLY_LIMIT',
    error: 'DUV2_WEEKLY_LIMIT_ERROR_DESCR',
  },
  monthlyLimit: {
    type: LimitPeriod.MONTHLY,
    updatableAtKey: 'monthlyUpdatableAt',
    title: 'DUV2_MONTHLY_LIMIT',
    error: 'DUV2_MONTHLY_LIMIT_ERROR_DESCR',
  },
} as const

export const getUpdatableAtKey = (limitName: ResponsibleGamblingLimitName) => periods[limitName].updatableAtKey

export interface ResponsibleGamblingFormOutput {
  type: LimitPeriod
  /** The amount as typed; null takes the limit away. */
  limit: string | null
}

export interface LimitChange extends ResponsibleGamblingFormOutput {
  limitPeriod: ResponsibleGamblingLimitName
}

export interface PendingLimitChange {
  kind: AmountLimitsType
  limitPeriod: ResponsibleGamblingLimitName
  $event: ResponsibleGamblingFormOutput
}

/** What waits while the customer enters the PIN code. */
export type ParkedChange = PendingLimitChange | { kind: ResponsibleGamblingLimitsType.SELF_EXCLUSION }

export enum ChangeOutcome {
  Done = 'done',
  PinNeeded = 'pinNeeded',
  /** Nothing is left to do: the customer has been told of the failure, or is not there any more. */
  NotDone = 'notDone',
}
