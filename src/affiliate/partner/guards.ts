// For diagnosis: a record that fails is reported on the console, and shown all the same.
import type { AffiliateOperation, AffiliateStats } from '@/api'
import { isNumber, isValidObject } from '@/core/guards'

const hasNumbers = (value: unknown, fields: readonly string[]) =>
  isValidObject(value, Object.fromEntries(fields.map((field) => [field, isNumber])))

export const isAffiliateStats = (value: unknown): value is AffiliateStats =>
  hasNumbers(value, ['balance', 'pendingBalance', 'percent', 'affiliatedCustomersCount', 'profitForPeriod', 'profit'])

export const isAffiliateOperation = (value: unknown): value is AffiliateOperation =>
  hasNumbers(value, ['date', 'debit', 'credit', 'pendingDebit', 'pendingCredit', 'balance', 'pendingBalance', 'typeId'])
