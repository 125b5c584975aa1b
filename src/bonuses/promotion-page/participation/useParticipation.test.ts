/*
 * Checks what reaches the server when the promotion's button is tapped, and what the customer sees
 * of it. The tests run the composable in a mounted page on a promotion from the store, hold or
 * refuse the button's request, and count the requests or spy on the stores. Several of them
 * unmount the page while a request is under way.
 */
import { onPage } from '@/core/app/testing/onPage'
import { useDialogsStore } from '@/core/app/ui-state/dialogs'
import { expect, it, vi } from 'vitest'
import { usePromotionsStore } from '../../promotions/promotions.store'
import { useBonusesInTests } from '../../testing/bonusesForTests'
import { useParticipation } from './useParticipation'

const t = useBonusesInTests()
/**
 * Counts the requests that the backend received, not the taps.
 */
const presses = () => t.backend.journal.count('doButtonMutation')

async function open(actionUrl: string) {
  const store = usePromotionsStore()
  await store.loadPromotionDetails(actionUrl)
  // Looked up by its own address, since a test may open a second promotion while the first is
  // still in use.
  return onPage(() => useParticipation(() => store.promotions.get(actionUrl)!))
}

it('joins once for two taps', async () => {
  await t.logIn('1000001')
  const { used } = await open('first-step')
  const held = t.holdAnswer('doButtonMutation')
  const first = used.participate()
  await held.answered
  await used.participate()
  expect(used.isBusy.value).toBe(true)
  held.release()
  await first
  expect(presses()).toBe(1)
})

it('holds an exchange’s button through a new visit, and no other promotion’s', async () => {
  await t.logIn('1000007')
  const first = await open('series-freebet')
  const held = t.holdAnswer('doButtonMutation')
  const exchange = first.used.doButtonAction()
  await held.answered
  first.page.unmount()

  const store = usePromotionsStore()
  const again = onPage(() => useParticipation(() => store.promotions.get('series-freebet')!))
  // The new page has its own flag, still false, so it is busy only through the store's
  // isExchanging.
  expect(again.used.isBusy.value).toBe(true)
  await again.used.doButtonAction()
  const other = await open('quick-games-marathon')
  // The exchange is still running here, but it blocks only promotions whose own button is an
  // exchange.
  expect(other.used.isBusy.value).toBe(false)

  held.release()
  await exchange
  expect(presses()).toBe(1)
})

it.each([
  { page: 'stands', dialogs: 1 },
  { page: 'is left', dialogs: 0 },
])('keeps the button after a refused exchange; dialogs when the page $page: $dialogs', async ({ dialogs }) => {
  await t.logIn('1000007')
  const showDialog = vi.spyOn(useDialogsStore(), 'showDialog')
  const { page, used } = await open('series-freebet')
  t.refuse('doButtonMutation')
  const exchange = used.doButtonAction()
  // Leaving after the tap makes isSameVisit false, so the failure is swallowed without a dialog.
  if (dialogs === 0) page.unmount()
  await exchange
  await t.settle()
  expect(showDialog).toHaveBeenCalledTimes(dialogs)
  expect(usePromotionsStore().promotion?.actionButton?.buttonType).toBe('EXCHANGE')
})

it('presses no other button than "take part" after the question for a nickname', async () => {
  await t.logIn('1000007')
  const { used } = await open('series-freebet')
  // This promotion's button is EXCHANGE, so the check for PARTICIPATE stops the request.
  await used.participateAfterNickname()
  expect(presses()).toBe(0)
})

it('follows a cashback that the server is still processing', async () => {
  await t.logIn('1000007')
  const polling = vi.spyOn(usePromotionsStore(), 'promotionDetailsPolling')
  const { used } = await open('weekly-cashback')
  await used.confirmCashback()
  // The reload and the polling after it are not awaited by confirmCashback, so they need time to
  // finish.
  await t.settle()
  expect(polling).toHaveBeenCalledWith('weekly-cashback')
})
