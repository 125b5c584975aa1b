import type { NavigationItem } from '@/core/stores/navigation'

export function isDepositNavigationItem({ props }: NavigationItem): boolean {
  return Boolean(props?.['isDeposit'])
}
