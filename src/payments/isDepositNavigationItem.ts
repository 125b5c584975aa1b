/*
 * Tells whether a navigation item has a truthy `isDeposit` prop; without props the answer is
 * false.
 */
import type { NavigationItem } from '@/core/app/stores/navigation'

export function isDepositNavigationItem({ props }: NavigationItem): boolean {
  return Boolean(props?.['isDeposit'])
}
