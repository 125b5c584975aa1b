/*
 * Checks where pushToDepositsPage leads: to the form of the last used system when the customer has
 * one and may play, and otherwise to the list. The router is a stub that records its pushes.
 */
import type { CustomerData } from '@/api'
import { onPage } from '@/core/app/testing/onPage'
import { resetEventsBus } from '@/core/bus'
import { useCustomerDataStore } from '@/customer/session'
import { afterEach, expect, it, vi } from 'vitest'
import { usePaymentsDepositsRouter } from '.'

afterEach(resetEventsBus)

const query = { sum: '5' }
const list = { name: 'deposits', query }
/**
 * Only the form carries the replace flag; the list is expected without it, although each case asks
 * for needToReplace.
 */
const form = { name: 'deposits-details', params: { name: 'card' }, query, replace: true }

it.each([
  { lastDepositedSystemId: null, canGamble: true, page: list },
  { lastDepositedSystemId: 'card', canGamble: false, page: list },
  { lastDepositedSystemId: 'card', canGamble: true, page: form },
])('leads to $page.name after a deposit by $lastDepositedSystemId; may play: $canGamble', async (given) => {
  const { lastDepositedSystemId, canGamble, page } = given
  useCustomerDataStore().setCustomerData({ lastDepositedSystemId, ident: { canGamble } } as CustomerData)
  const push = vi.fn<(to: unknown) => Promise<void>>(async () => {})
  const { used: deposits } = onPage(usePaymentsDepositsRouter, { push })

  await deposits.pushToDepositsPage({ needToReplace: true, query })
  // Comparing the whole list of calls also proves that there was exactly one navigation.
  expect(push.mock.calls).toEqual([[page]])
})
