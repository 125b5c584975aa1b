/*
 * Turns registered customers into table rows without their logins, and lists the codes to filter
 * them by.
 */
import type { AffiliatedCustomer } from '@/api'
import { formatAffiliateOperationDate } from '../partner/formats'

export const allCodes = 'all'
const noCode = '-'

/** A running number stands in place of the login, which is not the partner's to see. */
export interface RegistrationRow {
  number: number
  code: string
  time: string
}

/**
 * `||` and not `??`: an empty code must fall under '-' like a null one.
 */
const codeOf = ({ bonusCode }: AffiliatedCustomer) => bonusCode || noCode

export const getUsedCodes = (customers: readonly AffiliatedCustomer[]): string[] => [...new Set(customers.map(codeOf))]

/**
 * Numbers count down within the filtered list: three shown rows read 3, 2, 1.
 */
export function getRegistrationRows(customers: readonly AffiliatedCustomer[], code: string): RegistrationRow[] {
  const shown = customers.filter((customer) => code === allCodes || codeOf(customer) === code)
  return shown.map((customer, place) => ({
    number: shown.length - place,
    code: codeOf(customer),
    time: customer.createdAt ? formatAffiliateOperationDate(customer.createdAt) : '',
  }))
}
