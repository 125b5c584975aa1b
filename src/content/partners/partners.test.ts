/*
 * Checks how the league address is put together from its four values, and what the partner getters
 * leave out of the test backend's answer. The first part is a pure function fed with variations of
 * one complete link; the second needs `fetchPartners` to finish before any getter is read.
 */
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { expect, it } from 'vitest'
import { toLeagueAddress } from './leagueAddress'
import { usePartnersModule } from './partners.module'

useBackendInTests()

const cup = { SPORT_FAMILY: 'Soccer', REGION_URL_NAME: 'europe', LEAGUE_URL_NAME: 'cup', LEAGUE_ID: '7' }

// The id is tested before the name, so with `7` and `2030` the order stays `7-2030`. Only when the
// id is not made of digits does a name of digits take its place.
it.each([
  { link: 'as it should be', change: {}, address: '/bets/Soccer/europe/7-cup' },
  {
    link: 'with id and name swapped',
    change: { LEAGUE_URL_NAME: '7', LEAGUE_ID: 'cup' },
    address: '/bets/Soccer/europe/7-cup',
  },
  { link: 'with a name of digits', change: { LEAGUE_URL_NAME: '2030' }, address: '/bets/Soccer/europe/7-2030' },
  { link: 'with signs of a URL', change: { REGION_URL_NAME: '../a?b' }, address: '/bets/Soccer/..%2Fa%3Fb/7-cup' },
  { link: 'without an id', change: { LEAGUE_ID: 'seven' }, address: '' },
  { link: 'without a sport', change: { SPORT_FAMILY: '' }, address: '' },
])('a link $link leads to $address', ({ change, address }) => {
  // Each case overrides single values of the complete link; an empty one is then treated like a
  // missing one.
  const pairs = Object.entries({ ...cup, ...change }).map(([key, value]) => ({ key, value }))
  expect(toLeagueAddress(pairs)).toBe(address)
})

it('offers only photos of the theme, and only logos and entries that lead to a page', async () => {
  const { getters, actions } = usePartnersModule()
  await actions.fetchPartners()

  // The first photo differs between the themes, while the other two appear in both.
  const photosOf = (isDark: boolean) => getters.partnerSlides('orbita', isDark).map(({ alt }) => alt)
  expect(photosOf(true)).toEqual(['Стадион вечером', 'Команда на тренировке', 'Кубок в музее клуба'])
  expect(photosOf(false)).toEqual(['Стадион на закате', 'Команда на тренировке', 'Кубок в музее клуба'])
  expect(getters.partnerSlides('nobody', true)).toEqual([])
  expect(getters.ourPartnerLogos.map(({ id }) => id)).toEqual(['orbita', 'ice-cape'])
  // `northern-league` has an entry but no logo above, since the two lists are filtered separately.
  expect(getters.partnerNavigation.map(({ id }) => id)).toEqual(['orbita', 'ice-cape', 'northern-league'])
})
