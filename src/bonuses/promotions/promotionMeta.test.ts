/*
 * Checks the fallbacks of a promotion's link and of its start date in the page meta.
 */
import { expect, it } from 'vitest'
import { promotionLink, toPromotionMeta } from './promotionMeta'

it.each([
  { own: 'offers', fallback: 'races', linked: 'offers' },
  { own: null, fallback: 'races', linked: 'races' },
  { own: '', fallback: '', linked: 'all' },
])('a promotion of the category "$own" is linked under "$linked"', ({ own, fallback, linked }) => {
  expect(promotionLink({ actionUrl: 'a', categoryId: own }, fallback)).toMatchObject({ params: { categoryId: linked } })
})

// Zero and null become NaN before the date is made; 9e18 milliseconds lies beyond what a Date can
// hold, where toISOString would throw.
it.each([
  [1000, '1970-01-01T00:00:01.000Z'],
  [0, ''],
  [null, ''],
  [9e18, ''],
])('writes the start %s as "%s"', (startDateNumber, written) => {
  expect(toPromotionMeta({ actionUrl: 'a', startDateNumber }, '', 'ru_RU').promotionDateCreateISO).toBe(written)
})
