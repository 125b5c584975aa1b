/*
 * Checks how the home page chooses its blocks, cuts events into league runs and turns menu items
 * into tiles. Most cases call the pure functions directly with a table of inputs and results. The
 * order of prices is checked on a mounted element instead, since labels and prices have to agree
 * in what is drawn. Events pass through the same list builder that the data layer exports, so the
 * rows have their real shape.
 */
import type { NavigationItem } from '@/core/app/stores/navigation'
import { logger } from '@/core/logging'
import { eventResponse, leagueResponse, marketResponse, runnerResponse } from '@/sportline/data/testing/responses'
import { HeadlineMatchesListBuilder, type SportEventResponse } from '@/sportline/data'
import { describe, expect, it, vi } from 'vitest'
import { h } from 'vue'
import { mountOnPage } from '../testing/mountOnPage'
import { chooseBlockKind } from './blockKind'
import { buildSportList } from './leagueRuns'
import { buildShowcaseTile, getClickMapNames } from './showcaseTiles'
import SportElement from './SportElement.vue'

function sportOf(events: SportEventResponse[]) {
  // The builder returns a list of sports; the events given here share one, so the first element
  // holds them all.
  const [element] = new HeadlineMatchesListBuilder({ events }).build()
  if (!element) throw new Error('The events make no sport')
  return element
}

// With neither kind of event the upper block still answers 'prematch', while the lower one needs
// both kinds to appear.
it.each([
  { live: true, prematch: true, upper: 'live', lower: 'prematch' },
  { live: true, prematch: false, upper: 'live', lower: undefined },
  { live: false, prematch: true, upper: 'prematch', lower: undefined },
  { live: false, prematch: false, upper: 'prematch', lower: undefined },
])('live $live, pre-match $prematch: the blocks are $upper and $lower', ({ live, prematch, upper, lower }) => {
  const held = { hasLiveSportEvents: live, hasPrematchSportEvents: prematch }
  expect(chooseBlockKind('live', held)).toBe(upper)
  expect(chooseBlockKind('prematch', held)).toBe(lower)
})

// League 1 returns after league 2 and opens a third run, as nothing is sorted. Without headlines
// no run ever begins, so the closing bracket comes from the last index alone.
it.each([
  { hasHeadlines: true, drawn: '[1 1] [2] [1]' },
  { hasHeadlines: false, drawn: '1 1 2 1]' },
])('cuts a sport into runs of one league: $drawn', ({ hasHeadlines, drawn }) => {
  const sport = sportOf(
    [1, 1, 2, 1].map((id, index) => eventResponse({ id: index + 1, league: leagueResponse({ id }) })),
  )
  const rows = buildSportList(sport, hasHeadlines).map(
    (row) => `${row.leagueElement ? '[' : ''}${row.sportEventElement.league.id}${row.isLastInLeague ? ']' : ''}`,
  )
  expect(rows.join(' ')).toBe(drawn)
})

it.each([
  { isShownLeaguesHeadline: true, labels: ['2', 'X', '1'], row: ['4.20', '3.40', '1.85'] },
  { isShownLeaguesHeadline: false, labels: [], row: ['1.85', '3.40', '4.20'] },
])('puts each price under its label, or in the usual order: $labels', ({ isShownLeaguesHeadline, labels, row }) => {
  // Taking c from 2 swaps 0 and 2 and leaves 1 in place, while the prices stay with their runners.
  // The second event thus differs from the first in c alone.
  const reversed = marketResponse().runners.map((runner) => runnerResponse({ ...runner, c: 2 - runner.c }))
  const sportElement = sportOf([
    eventResponse({ id: 1 }),
    eventResponse({ id: 2, markets: [marketResponse({ runners: reversed })] }),
  ])
  const { texts } = mountOnPage(() => h(SportElement, { sportElement, isShownLeaguesHeadline }))

  expect(texts('.sport-event-list-league-headline__market-label')).toEqual(labels)
  // Both events must give the same row, although their runners differ in c.
  expect(texts('.price-button')).toEqual([...row, ...row])
})

describe('a shortcut', () => {
  const surroundings = { theme: 'LIGHT', imageCdnUrl: 'https://cdn.example/', isPromotionsHighlightLinkEnabled: true }
  const tileOf = (item: Partial<NavigationItem>) => buildShowcaseTile({ id: 'a', ...item }, surroundings)

  // The first path loses its leading slash and gets the theme in lower case. An absolute address
  // is kept as it is, placeholder included. A plain string works like an object with just a
  // source, and the missing sizes become 'auto' and '24px'.
  it.each([
    { iconCdn: { src: '/icons/{theme}/a.svg' }, src: 'https://cdn.example/icons/light/a.svg' },
    { iconCdn: { src: 'https://other.example/{theme}.svg' }, src: 'https://other.example/{theme}.svg' },
    { iconCdn: 'a.svg', src: 'https://cdn.example/a.svg' },
  ])('takes its image from $src', ({ iconCdn, src }) => {
    expect(tileOf({ iconCdn }).image).toEqual({ src, width: 'auto', height: '24px' })
  })

  it('is drawn without what the server got wrong', () => {
    const logged = vi.spyOn(logger, 'error').mockImplementation(() => {})
    // The class holds a blank, so it is dropped whole, and the 'actions' in it does not light the
    // highlight even though the setting is on.
    const tile = tileOf({ icon: 'no-such-icon', props: { className: 'actions hidden', routeParams: '{' } })

    expect(tile).toMatchObject({ icon: undefined, className: undefined, isHighlighted: false })
    expect(tile.location.params).toEqual({})
    expect(logged).toHaveBeenCalledWith('showcaseNavigationItems: wrong routeParams: {')
  })

  // 'darts' has no entry of its own in the map and is counted under its class name; 'zero-margin'
  // raises two counters.
  it.each([
    { className: 'cherry', names: ['SLOTS'] },
    { className: 'darts', names: ['darts'] },
    { className: 'zero-margin', names: ['zero-margin', 'margin_0'] },
    { className: undefined, names: [] },
  ])('of the kind $className is counted as $names', ({ className, names }) => {
    expect(getClickMapNames(className)).toEqual(names)
  })
})
