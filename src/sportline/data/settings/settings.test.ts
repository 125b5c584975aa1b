/*
 * Checks the settings store through its public values, with configurations fed in by
 * `receiveSiteConfig`. The cases cover the defaults for 0, the values derived from a changed
 * configuration, and the identity of records when equal values arrive again.
 */
import { EventTimerMode, SportTimerMode } from '@/api'
import { receiveSiteConfig } from '@/core/app/testing/receiveSiteConfig'
import { expect, it } from 'vitest'
import { useSportlineSettingsStore } from './settings.store'

/**
 * Both sports ask for seconds, which the second test sets against a static timer for the line as a
 * whole.
 */
const sportConfiguration = [
  { sportId: '1', config: { sportUrlName: 'football', timerMode: SportTimerMode.SECONDS } },
  { sportId: '2', config: { sportUrlName: 'tennis', timerMode: SportTimerMode.SECONDS } },
]

it('takes 0 for the default, and one interval in seconds', async () => {
  const settings = useSportlineSettingsStore()
  await receiveSiteConfig({
    sportEvents: { sportLineUpdateInterval: 0, comingEventsLimit: 0 },
    sportLine: { filterTransitionFadeOutDuration: 0 },
  })
  // 0 falls back to 10 seconds, times 1000.
  expect(settings.sportLineUpdateInterval).toBe(10_000)
  expect(settings.filterTransitionDuration).toEqual({ fadeOut: 200, fadeIn: 250 })
  expect(settings.sportSegmentsSettings['sportline-live-events'].maximumComingEventsInEntityTab).toBe(5)

  await receiveSiteConfig({ sportEvents: { sportLineUpdateInterval: 2, sportLineLiveUpdateInterval: 2000 } })
  expect(settings.sportLineUpdateInterval).toBe(2000)
  // Cybersport spreads the live segment, so it takes over the live interval.
  expect(settings.sportSegmentsSettings['sportline-cybersport'].liveUpdateInterval).toBe(2000)
})

it('follows a new configuration with everything derived from it', async () => {
  const settings = useSportlineSettingsStore()
  // No configuration has been received here, so these are the bare defaults.
  expect(settings.defaultRestApiFlags).toEqual(['reg', 'urlv2'])
  expect(settings.sportSegmentsSettings['sportline-cybersport'].isPageEnabled).toBe(false)

  const switches = {
    cmsMainMarketsUsageEnabled: true,
    runnersCountDisplayEnabled: true,
    doRemoveDuplicateEvents: true,
    cybersportV2Enabled: true,
  }
  await receiveSiteConfig({ sportLine: { ...switches, sportConfiguration, eventTimerMode: EventTimerMode.STATIC } })
  expect(settings.defaultRestApiFlags).toEqual(['reg', 'urlv2', 'mm2', 'rrc', 'nodup'])
  expect(settings.sportSegmentsSettings['sportline-cybersport'].isPageEnabled).toBe(true)
  // Configured names come first, and the built-in families follow.
  expect(settings.allowedSportFamily.slice(0, 3)).toEqual(['football', 'tennis', 'unknown'])
  // A second "tennis" from the built-in families would stand at a higher index, so this shows that
  // duplicates are dropped.
  expect(settings.allowedSportFamily.lastIndexOf('tennis')).toBe(1)
  // The line as a whole and sport 1 differ in `useFullProgress`: the timer mode of the sport wins
  // over the static one.
  expect(settings.parseSportlineSettings).toMatchObject({
    useFullProgress: false,
    sportSegmentMapping: { esport: { id: 'cyberSport' } },
    sportFamilyMapping: { 1: 'football' },
    sportRepresentationSettings: { 1: { useFullProgress: true } },
  })
})

it('gives no list a reason to be built anew when the same configuration comes again', async () => {
  await receiveSiteConfig({ sportLine: { sportConfiguration } })
  const before = useSportlineSettingsStore().parseSportlineSettings
  // The clone has equal values but new objects, so `toBe` can pass only if records are compared by
  // content.
  await receiveSiteConfig({ sportLine: { sportConfiguration: structuredClone(sportConfiguration) } })
  expect(useSportlineSettingsStore().parseSportlineSettings).toBe(before)
})
