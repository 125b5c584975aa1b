/*
 * Mounts a payment row for credits and debits and checks whether it is marked as a gain. A credit
 * counts while its status is positive or pending; a negative status or a debit takes the mark
 * away.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { HistoryItemStatusColor, type AccountPaymentHistoryItem } from '@/api'
import CustomerHistoryListItemPayment from './CustomerHistoryListItemPayment.vue'

const { POSITIVE, PENDING, NEGATIVE } = HistoryItemStatusColor

it.each([
  { itemStatusColor: POSITIVE, sum: { credit: 500 }, isGain: true },
  { itemStatusColor: PENDING, sum: { credit: 500 }, isGain: true },
  { itemStatusColor: NEGATIVE, sum: { credit: 500 }, isGain: false },
  { itemStatusColor: POSITIVE, sum: { debit: 500 }, isGain: false },
])('draws $sum with the status $itemStatusColor as a gain: $isGain', ({ itemStatusColor, sum, isGain }) => {
  const item: Partial<AccountPaymentHistoryItem> = { objectId: '1', date: 0, itemStatusColor, ...sum }
  const row = mount(CustomerHistoryListItemPayment, { props: { item: item as AccountPaymentHistoryItem } })
  // The sum itself is shown in every case, also when it is no gain.
  expect(row.text()).toContain('500')
  expect(row.find('.history-positive').exists()).toBe(isGain)
})
