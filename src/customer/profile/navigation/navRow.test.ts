/*
 * Checks how `toNavRow` turns a navigation item and the customer's figures into badge, suffix
 * text, icon name and the `isNew` mark.
 */
import { RouteName } from '@/core/routing'
import { provideIconNames } from '@/core/guards'
import { IconName } from '@/ui-kit/enums'
import { expect, it } from 'vitest'
import { toNavRow } from './navRow'

const bell = { icon: { name: 'bell', size: 'size-24' } }
const loyalty = { routeName: RouteName.LOYALTY_PROGRAM }
const inbox = { id: RouteName.CUSTOMER_NOTIFICATIONS }

// An unread count becomes a badge only with the icon given as an object; the plain string "bell"
// yields neither icon name nor badge.
it.each([
  { item: bell, figures: {}, row: { badgeLabel: '' } },
  { item: bell, figures: { unreadMessages: 3 }, row: { badgeLabel: '3' } },
  { item: { ...bell, suffix: { component: 'VBadge', label: 'new' } }, figures: {}, row: { badgeLabel: 'new' } },
  { item: { icon: 'bell' }, figures: { unreadMessages: 3 }, row: { iconName: '', badgeLabel: '' } },
  { item: loyalty, figures: {}, row: { badgeLabel: '1', suffixText: '' } },
  { item: loyalty, figures: { loyaltyPoints: '1 250 Z' }, row: { badgeLabel: '', suffixText: '1 250 Z' } },
  { item: { routeName: RouteName.BONUSES }, figures: { bonuses: 3 }, row: { suffixText: '3' } },
  { item: inbox, figures: {}, row: { isNew: true } },
  { item: { ...inbox, suffix: { component: 'span', label: '' } }, figures: {}, row: { isNew: false } },
])('$item with $figures gives $row', ({ item, figures, row }) => {
  provideIconNames(IconName)
  const nothing = { unreadMessages: 0, bonuses: 0, loyaltyPoints: undefined }
  // Items are spread last, so `inbox` replaces the id "entry". Only the fields named in `row` are
  // compared.
  expect(toNavRow({ id: 'entry', ...item }, { ...nothing, ...figures })).toMatchObject(row)
})
