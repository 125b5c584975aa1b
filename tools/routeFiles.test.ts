/*
 * Checks how files in route folders are grouped by subject, and which paths are refused with an
 * error.
 */
import { expect, it } from 'vitest'
import { groupRouteFiles } from './routeFiles'

it('gives each subject a list of its own, and the parts of the frame one together', () => {
  const owners = groupRouteFiles([
    'slip/route/Slip.vue',
    'slip/screens/Card.vue',
    'slip/route/TheBetSlipRouteComponent.vue',
    'sportline/event/route/EventPrefetch.ts',
    'sportline/screens/home/route/Home.vue',
  ])
  // Card.vue stands outside a route folder and is left out. Below "sportline" the owner takes two
  // folders, hence "sportline/screens" for Home.
  expect(Object.fromEntries([...owners].map(([owner, files]) => [owner, [...files.keys()]]))).toEqual({
    slip: ['Slip'],
    'frame-parts': ['TheBetSlipRouteComponent'],
    'sportline/event': ['EventPrefetch'],
    'sportline/screens': ['Home'],
  })
})

it.each([
  { path: 'slip/route/Slip.test.ts', says: 'would ship' },
  { path: 'slip/route/Slip.story.vue', says: 'would ship' },
  { path: 'slip/route/useSlip.ts', says: 'would ship' },
  { path: 'slip/route/Home.ts', says: 'has the name of src/content/route/Home.vue' },
])('refuses $path', ({ path, says }) => {
  // Paths are sorted first, so content/route/Home.vue takes its name before slip/route/Home.ts,
  // which is then the one refused.
  expect(() => groupRouteFiles(['content/route/Home.vue', path])).toThrow(says)
})
