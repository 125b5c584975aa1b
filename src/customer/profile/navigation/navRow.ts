import type { NavigationItem } from '@/core/app/stores/navigation'
import { isIconNameValue } from '@/core/guards'
import { RouteName } from '@/core/routing'
import { IconName } from '@/ui-kit/enums'

/** What the rows of the profile tell about the account. */
export interface AccountFigures {
  unreadMessages: number
  bonuses: number
  /** As the customer reads them; absent while the customer does not take part in the loyalty programme. */
  loyaltyPoints: string | undefined
}

const countText = (count: number) => (count > 0 ? String(count) : '')

export function iconNameOf({ icon }: NavigationItem): IconName | '' {
  return typeof icon === 'object' && isIconNameValue<IconName>(icon.name) ? icon.name : ''
}

const iconStyleOf = ({ props }: NavigationItem) => String(props?.['iconStyle'] ?? '')

function badgeOf(item: NavigationItem, figures: AccountFigures): string {
  if (item.suffix?.component === 'VBadge') return item.suffix.label
  if (iconNameOf(item) === IconName.BELL) return countText(figures.unreadMessages)
  return item.routeName === RouteName.LOYALTY_PROGRAM && figures.loyaltyPoints === undefined ? '1' : ''
}

function suffixTextOf({ routeName }: NavigationItem, figures: AccountFigures): string {
  if (routeName === RouteName.LOYALTY_PROGRAM) return figures.loyaltyPoints ?? ''
  return routeName === RouteName.BONUSES ? countText(figures.bonuses) : ''
}

/** The properties of the `VListItem` that draws the entry. */
export function toNavRow(item: NavigationItem, figures: AccountFigures) {
  return {
    iconName: iconNameOf(item),
    iconCustomStyles: iconStyleOf(item),
    title: item.caption,
    haveExpand: !item.done,
    isNew: item.id === RouteName.CUSTOMER_NOTIFICATIONS && item.suffix?.label !== '',
    badgeLabel: badgeOf(item, figures),
    counter: item.suffix?.component === 'span' ? item.suffix.label : '',
    suffixText: suffixTextOf(item, figures),
  }
}
