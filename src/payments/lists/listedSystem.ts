import type { PaymentSystemData } from '@/api'

/** What the customer's lists and those for guests have in common. */
export type ListedSystem = Pick<PaymentSystemData, 'id' | 'name' | 'logoName' | 'enrollmentTime'> &
  Partial<Pick<PaymentSystemData, 'logoSrcThemed' | 'disabled' | 'minAmount' | 'maxAmount'>>

export interface ListedCategory {
  name: string | null
  paymentSystems: readonly ListedSystem[] | null
}

export const describeEnrollmentTime = ({ enrollmentTime }: ListedSystem): string => enrollmentTime ?? ''
