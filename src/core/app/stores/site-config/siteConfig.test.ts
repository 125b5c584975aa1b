/*
 * Checks how the server's settings become the values of the site config store: the defaults, what
 * a later answer replaces, the intervals handed to the module timers, and the refresh that an
 * event on the bus sets off. The first test calls the derive functions directly. The others let
 * one mocked request answer for the server, load through updateSiteConfigSettings and then read
 * the stores. An answer therefore has to be set on the mock before the load that is to receive it.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { AppBusEvent, resetEventsBus, useEventsBus } from '@/core/bus'
import { useModuleTimersStore } from '@/core/app/stores/modules'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useSiteConfigStore } from '.'
import { derivedValues, type SiteConfigBlocks } from './derivedValues'

const request = vi.fn<() => Promise<unknown>>()
let server: ReturnType<typeof stubOperations>

beforeEach(() => {
  // A reset drops the calls counted so far and the answers still queued. The last test counts
  // calls from zero and depends on that.
  request.mockReset()
  server = stubOperations({ getSiteConfigSettings: request })
})
// The store listens to the bus as long as that exists.
afterEach(resetEventsBus)

const noBlocks: SiteConfigBlocks = {}
/**
 * Whatever name is read gives null, so a block added later is covered without being listed. A
 * derive function that reads a field of a block without allowing for null throws here.
 */
const nullBlocks = new Proxy(noBlocks, { get: () => null })

it.each([
  { server: 'has not answered', blocks: noBlocks },
  { server: 'uses none of the blocks', blocks: nullBlocks },
])('has a value for everything while the server $server', ({ blocks }) => {
  const values = Object.entries(derivedValues).map(([name, derive]) => [name, derive(blocks)] as const)
  // Null, undefined and false are filtered out, while 0, '' and [] stay. A new derived value has
  // to be entered below only when its value without blocks is something other than those three.
  expect(Object.fromEntries(values.filter(([, value]) => value != null && value !== false))).toEqual({
    themes: [],
    feedbackFormMaxChars: 500,
    googlePlayIconUrl: '',
    appleStoreIconUrl: '',
    affiliateMigrationLink: '',
    linkCdnUrl: '',
    promotionsLikeFeedbackCountdown: 0,
    errorReportingOptions: {},
    suggestedAmounts: [],
    popularSearchQueries: [],
    faceTouchIDReminderFrequency: 0,
    faceTouchIDReminderCount: 0,
    phoneWrongAttemptsLimit: 1,
    pinCodeModalShowLimit: 0,
    pinCodeWrongAttemptsLimit: 0,
    searchMinCharsSize: 3,
    appsFlyerSupportedSdkEvents: [],
    smsResendCodeTimer: 90,
    phoneCodeLengthSettings: {},
    suggestedEmailRegistrationTimeout: 60,
    formsEmailHints: [],
    millisToSleepAfterCountryChange: 0,
    idleRegistrationProps: { idleRedirectCount: 0, idleTimeToRedirect: 0, marketingLinkIdleRedirect: 0 },
    zetaDSPConfig: [],
    postponedModalsShowTimeout: 3_000,
    sumSubUrl: '',
    domainsCheckConfig: {},
    promoActionLinks: [],
    homePageType: 'SPORTS',
  })
})

it('takes an empty value for none only where there is a default', async () => {
  // Of the two entries for SMS the later one wins, hence 6 and not 4. The 0 for
  // feedbackFormMaxChars gives way to its default of 500, while the 0 and the '' of the two fields
  // without a default come through as sent.
  request.mockResolvedValue({
    settings: { feedbackFormMaxChars: 0, bookmakerRatingsUrl: '', appVloaderDelayMs: 0, isServiceSuspended: null },
    registration: {
      phoneCodeLength: [
        { phoneCodeMethod: 'SMS', value: 4 },
        { phoneCodeMethod: 'SMS', value: 6 },
      ],
    },
    zetaDcp: { configs: [{ type: 'ALL', params: [] }] },
  })
  const siteConfig = useSiteConfigStore()
  await siteConfig.updateSiteConfigSettings()
  expect(siteConfig).toMatchObject({
    feedbackFormMaxChars: 500,
    bookmakerRatingsUrl: '',
    appVloaderDelayMs: 0,
    isServiceSuspended: null,
    phoneCodeLengthSettings: { SMS: 6 },
    zetaDSPMainType: undefined,
  })
})

it('replaces the blocks that come, whole, and keeps the others', async () => {
  const siteConfig = useSiteConfigStore()
  // Before the first answer the store already holds a complete captcha block, so its fields can be
  // read at once.
  expect(siteConfig.captcha).toMatchObject({ loginCaptchaStatus: 'OFF', recaptcha: { theme: 'LIGHT', siteKeys: [] } })

  // A null counts as a block that came: it takes the place of the captcha defaults seen above.
  request.mockResolvedValueOnce({ captcha: null, widgets: { iframeUrl: '/w' }, routing: { homePageType: 'SLOTS' } })
  await siteConfig.updateSiteConfigSettings()
  // This widgets block has no iframeUrl, and '/w' from the first answer is not merged in, so
  // widgetIframeUrl ends undefined. Captcha and routing are not mentioned and stay null and
  // 'SLOTS'.
  request.mockResolvedValueOnce({ widgets: { sportradarLiveScoreEnabled: true } })
  await siteConfig.updateSiteConfigSettings()
  // A failed load rejects for its caller and leaves the blocks of the last good answer in place.
  request.mockRejectedValueOnce(new Error('offline'))
  await expect(siteConfig.updateSiteConfigSettings()).rejects.toThrow('offline')

  expect(siteConfig).toMatchObject({
    captcha: null,
    widgetIframeUrl: undefined,
    isSportradarLiveScoreEnabled: true,
    homePageType: 'SLOTS',
  })
})

it('tells the stores how often to refresh themselves', async () => {
  const siteConfig = useSiteConfigStore()
  const timers = useModuleTimersStore()
  // Each call queues one answer, loads it and gives the two timer values as they stand afterwards,
  // so the expectations below build on one another and their order matters.
  const load = async (blocks: object) => {
    request.mockResolvedValueOnce(blocks)
    await siteConfig.updateSiteConfigSettings()
    return [timers.defaultTimeout, timers.moduleTimeouts]
  }
  const modulesCustomUpdateInterval = [
    { name: 'slip', interval: 1 },
    { name: 'root', interval: 5 },
    { name: 'slip', interval: 2 },
  ]
  // The list becomes a record by name, in which the later interval of 'slip' replaces the earlier
  // one.
  const byName = { slip: 2, root: 5 }

  expect(await load({ settings: { modulesDefaultUpdateInterval: 9, modulesCustomUpdateInterval } })).toEqual([
    9,
    byName,
  ])
  // An answer without settings, or with null for them, leaves both values alone. Only a settings
  // block that names the default interval changes it, even to null, and the intervals by name
  // outlast that too.
  expect(await load({})).toEqual([9, byName])
  expect(await load({ settings: null })).toEqual([9, byName])
  expect(await load({ settings: { modulesDefaultUpdateInterval: null } })).toEqual([null, byName])
})

it('refreshes itself as silently as it is asked to', async () => {
  request.mockResolvedValue({})
  const siteConfig = useSiteConfigStore()
  const bus = useEventsBus()
  bus.initialize()
  // Neither creating the store nor initializing the bus loads anything, so both calls counted
  // below come from the steps that follow.
  expect(request).not.toHaveBeenCalled()

  await siteConfig.updateSiteConfigSettings()
  bus.emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })
  // The refresh set off by the event is not awaited by anything here, so the test polls until the
  // second request has gone out.
  await vi.waitFor(() => expect(request).toHaveBeenCalledTimes(2))
  expect(server.calls.map(({ silent }) => silent)).toEqual([false, true])
})
