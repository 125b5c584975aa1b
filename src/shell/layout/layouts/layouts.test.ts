/*
 * Checks which pages are kept alive after a given start, and when a page change moves the overlay
 * and scrolls. The transition test calls the hooks by hand, in place of Vue's own transition.
 */
import { onPage } from '@/core/app/testing/onPage'
import { RouteName } from '@/core/routing'
import { nextFrame } from '@/core/utils/dom'
import { expect, it, vi } from 'vitest'
import { nextTick, shallowReactive } from 'vue'
import type { RouteMeta } from 'vue-router'
import { keepAlivePages } from './keepAlivePages'
import { usePageTransition } from './usePageTransition'

const main = 'HomeRoutePage,LiveListRoutePage,SportsRoutePage'

// The names are compared as one joined string, so their order counts too. The verification page is
// there because the open page defaults to the one of the start.
it.each([
  { start: RouteName.SPORT_EVENT_DETAILS, pages: `${main},CybersportRoutePage,LeagueRoutePage,RegionRoutePage` },
  { start: RouteName.SPORTLINE_CYBERSPORT, pages: `${main},CybersportRoutePage` },
  { start: RouteName.CUSTOMER_VERIFICATION, pages: `${main},VerificationRoutePage` },
  { start: RouteName.PROFILE, pages: main },
])('keeps after a start on $start: $pages', ({ start, pages }) => {
  expect(keepAlivePages(start)).toBe(pages)
})

it('keeps the frame of the lower page until the upper one covers it, and places the page when it rests', async () => {
  const scrollTo = vi.spyOn(window, 'scrollTo').mockImplementation(() => {})
  const route = shallowReactive<{ meta: RouteMeta }>({ meta: {} })
  const { isOverlayMoving, hooks } = onPage(() => usePageTransition(route)).used
  // The watcher runs at once in set-up and places the first page; that scroll is awaited and
  // cleared so that only later ones count.
  await nextFrame()
  scrollTo.mockClear()

  route.meta = { transition: 'overlay-in' }
  await nextTick()
  expect(isOverlayMoving.value).toBe(true)
  await nextFrame()
  expect(scrollTo).not.toHaveBeenCalled()
  hooks.onAfterEnter()
  expect(isOverlayMoving.value).toBe(false)
  await nextFrame()
  expect(scrollTo).toHaveBeenCalledOnce()

  // On the way out the entering page does not end the movement; only the leaving one does.
  route.meta = { transition: 'overlay-out' }
  await nextTick()
  hooks.onAfterEnter()
  expect(isOverlayMoving.value).toBe(true)
  hooks.onAfterLeave()
  expect(isOverlayMoving.value).toBe(false)
})
