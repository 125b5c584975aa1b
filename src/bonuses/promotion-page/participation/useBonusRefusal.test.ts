/*
 * Checks which promotions let their bonus be refused, and that leaving the page midway keeps the
 * bonus. Each test logs a customer in, loads one promotion into the store and runs the composable
 * in a mounted page, which can be unmounted at a chosen moment.
 */
import { onPage } from '@/core/app/testing/onPage'
import { expect, it } from 'vitest'
import { usePromotionsStore } from '../../promotions/promotions.store'
import { useBonusesInTests } from '../../testing/bonusesForTests'
import { useBonusRefusal } from './useBonusRefusal'

const t = useBonusesInTests()

async function openPromotion(actionUrl: string) {
  const customer = await t.logIn('1000007')
  const store = usePromotionsStore()
  await store.loadPromotionDetails(actionUrl)
  const { page, used: refusal } = onPage(() => useBonusRefusal(() => store.promotion!))
  return { customer, page, refusal }
}

it.each([
  { actionUrl: 'first-step', canRefuse: true },
  { actionUrl: 'pick-your-bonus', canRefuse: true },
  { actionUrl: 'twenty-rounds', canRefuse: false },
])('offers the refusal of "$actionUrl": $canRefuse', async ({ actionUrl, canRefuse }) => {
  const { refusal } = await openPromotion(actionUrl)
  expect(refusal.canRefuse.value).toBe(canRefuse)
})

it('asks nothing when the page was left before the cost was known', async () => {
  const { customer, page, refusal } = await openPromotion('first-step')
  const held = t.holdAnswer('doRefuseBonus')
  const refusing = refusal.refuse()
  // The page has to go after the backend has answered but before the answer arrives.
  await held.answered
  page.unmount()
  held.release()
  await refusing
  expect(customer.bonuses).toContain('sbc-wager')
})

it('keeps the bonus when the page is left under the question, which two taps ask once', async () => {
  const { customer, page, refusal } = await openPromotion('first-step')
  // The first call sets isRefusing before it waits for anything, so the second returns at once.
  const taps = [refusal.refuse(), refusal.refuse()]
  await t.settle()
  page.unmount()
  await Promise.all(taps)
  // This one request comes before the question and leaves the bonus in place.
  expect(t.backend.journal.count('doRefuseBonus')).toBe(1)
  expect(customer.bonuses).toContain('sbc-wager')
})
