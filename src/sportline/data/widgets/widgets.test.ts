/*
 * Runs the widgets store and the standings request against stubbed API operations, without a
 * network. The store tests first deliver a site config, then fetch, and read the computed
 * configurations; the recorded `calls` show which operations were really sent.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { receiveSiteConfig } from '@/core/app/testing/receiveSiteConfig'
import { expect, it, vi } from 'vitest'
import { watchLoggedErrors } from '../testing/faults'
import { fetchLeagueStandings } from './fetchLeagueStandings'
import { useSportlineWidgetsStore } from './widgets.store'

it('loads each configuration once, and a failed one again', async () => {
  const logged = watchLoggedErrors()
  await receiveSiteConfig({ widgets: { iframeUrl: '/widgets' } })
  const lsports = { productionUrl: 'https://lsports.example', activeSports: ['Soccer'] }
  const { calls } = stubOperations({
    getSportradarLiveMatchTrackerConfiguration: () => ({ active: true }),
    // This URL must never show up: the Betgenius widget takes its URL from the LSports
    // configuration, which is why it is undefined while that one has failed.
    getBetgeniusWidgetConfiguration: () => ({ active: true, productionUrl: 'https://own.example' }),
    getLSportsWidgetConfiguration: vi.fn().mockRejectedValueOnce(new Error('No answer')).mockResolvedValue(lsports),
  })
  const widgets = useSportlineWidgetsStore()
  // Asked for before anything is loaded, so the same ref has to turn from false to true later.
  const hasSoccer = widgets.isActiveLSportWidgetSport('soccer')

  await widgets.fetchSportlineConfigs()
  expect(logged).toHaveBeenCalledWith('An error occurred while updating LSportsConfig data', expect.any(Error))
  expect(widgets).toMatchObject({
    lsportsConfigFinal: null,
    betgeniusConfigFinal: { productionUrl: undefined, iframeUrl: '/widgets' },
  })
  expect(hasSoccer.value).toBe(false)

  // Emptied in place, so that only the calls of the next two fetches are counted. The tracker and
  // Betgenius are held already; LSports is asked for by the first fetch and held by the second.
  calls.length = 0
  await widgets.fetchSportlineConfigs()
  await widgets.fetchSportlineConfigs()
  expect(calls.map(({ name }) => name)).toEqual(['getLSportsWidgetConfiguration'])
  expect(widgets.betgeniusConfigFinal?.productionUrl).toBe('https://lsports.example')
  expect(hasSoccer.value).toBe(true)
  // Only the configured names are put in lower case, not the argument.
  expect(widgets.isActiveLSportWidgetSport('Soccer').value).toBe(false)
})

// A script address, an unencrypted one, and one that looks like a path but names another host.
it.each(['javascript:alert(1)', 'http://widgets.example/', '//widgets.example/'])(
  'hands out no frame at %s',
  async (url) => {
    await receiveSiteConfig({ widgets: { iframeUrl: url } })
    stubOperations({ getSportradarLiveScoreConfiguration: () => ({ productionUrl: url, customLang: 'ru' }) })
    await useSportlineWidgetsStore().fetchSportradarLiveScoreConfig()
    // `toEqual` passes over members that are `undefined`, so this also holds for `productionUrl`
    // and `iframeUrl`.
    expect(useSportlineWidgetsStore().sportradarLiveScoreFrameConfigFinal).toEqual({ customLang: 'ru' })
  },
)

// The presence of `leagueId` alone decides which operation is sent.
it.each([
  [{ leagueId: 1 }, 'getLeagueStandingsByLeagueId'],
  [{ eventId: 2 }, 'getBetlineLeagueStandings'],
])('asks for the standings of %j with %s', async (options, name) => {
  const { calls } = stubOperations({ [name]: () => ({ standings: [] }) })
  await fetchLeagueStandings(options, { silent: true })
  expect(calls).toEqual([{ name, options, silent: true }])
})
