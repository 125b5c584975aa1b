/**
 * Which modules share a script file. Left alone, the bundler cuts what pages share into dozens of small files: each costs
 * a request, and apart they compress badly. A name that matches nothing any more does no harm but to the weight, which
 * `npm run measure -- price` prints.
 */
interface Bundle {
  name: string
  /** Parts of paths: folders, files, or the beginning of several names. */
  modules: readonly string[]
  except?: readonly string[]
  /** Only modules that so many files need; the others stay with their page. */
  minShareCount?: number
  /** Also what these modules import, which no other page needs without them. */
  withImports?: boolean
}

const bundles: readonly Bundle[] = [
  {
    name: 'segment-pages',
    modules: ['/sportline/screens/segment/', '/SportEventsComingHeader.vue', '/VCover.vue'],
    minShareCount: 2,
  },
  {
    name: 'line-lists',
    modules: [
      '/sportline/data/segment/',
      '/sportline/data/sports/',
      '/sportline/data/tree/SportsListBuilder',
      '/sportline/data/tree/prebuildEvents',
      '/sportline/data/service/SportlineApiService',
      '/sportline/data/service/pendingList',
      '/sportline/screens/rows/blocks/',
      '/sportline/screens/filters/',
      '/SportIcon.vue',
      '/VLazyRender.vue',
      '/useSwiperSlideToActive.ts',
    ],
    // The live page, which waits for this file, has no outrights and does not ask for the whole line.
    except: ['/LoaderMasked.vue', '/SportEventsOutright', '/cybersport.store.ts', '/sportsTree.store.ts'],
    minShareCount: 3,
  },
  {
    // All that the home page needs of the line.
    name: 'line',
    modules: [
      '/sportline/data/',
      '/sportline/screens/',
      '/ui-kit/icons/ChevronIcon.vue',
      '/api/generated/enums/EventTimerMode',
      '/api/generated/enums/KickoffPeriod',
      '/api/generated/enums/SportFamilyName',
      '/api/generated/enums/SportTimerMode',
      '/api/generated/operations/doEventSubscribe',
      '/api/generated/operations/doEventUnsubscribe',
      '/api/generated/operations/doFavoriteSportEvent',
      '/api/generated/operations/doToggleCustomerLeague',
      '/api/generated/operations/getCustomerLeagues',
      '/api/generated/operations/getCustomerMatch',
      '/api/generated/operations/getSubscribedEvents',
    ],
    except: [
      '/sportline/data/event',
      '/sportline/data/statistics',
      '/sportline/data/widgets',
      '/SportEventsOutright',
      '/cybersport.store.ts',
      '/sportsTree.store.ts',
      '/pageIdentifier.ts',
      '/redirectInfo.store.ts',
      '/wire/statistics.ts',
      '/route/',
    ],
    minShareCount: 5,
  },
  {
    // What all pages of a customer need.
    name: 'customer',
    modules: [
      '/user.store.ts',
      '/customerData.store.ts',
      '/customerFinance.store.ts',
      '/frontNotifications.store.ts',
      '/customerNotifications.module.ts',
    ],
    withImports: true,
  },
  {
    // What most pages show until their content is there.
    name: 'loading',
    modules: [
      '/LoaderMasked.vue',
      '/VLoader.vue',
      '/VLoaderDelayed.vue',
      '/VLoaderMargin.ts',
      '/useDelayedLoader.ts',
      '/LoadFailure.vue',
      '/VBadge.vue',
      '/BadgeKind.ts',
      '/guards/builders.ts',
      '/guards/objects.ts',
      '/dom/browser.ts',
      '/useAwaitCondition.ts',
      '/useIntersectionObserver.ts',
      '/RequestOrder.ts',
    ],
  },
  {
    // Each too small for a file of its own.
    name: 'trifles',
    modules: ['/BetLine.ts', '/SlipEntryStatus.ts', '/dom/injection.ts', '/useOpenState.ts', '/VLinkPrevented.vue'],
  },
  {
    name: 'time',
    modules: [
      '/DateTime.ts',
      '/LocaleDate.ts',
      '/TimeLeft.ts',
      '/getTimezoneOffset.ts',
      '/padZero.ts',
      '/PluralForm.ts',
      '/usePluralText.ts',
    ],
  },
  {
    name: 'meta',
    modules: [
      '/seoMetaStorage.store.ts',
      '/useSeoMetaParameters.ts',
      '/metaParameters.ts',
      '/spintaxMeta.ts',
      '/getSpintaxMetaData.ts',
    ],
  },
  {
    name: 'tabs',
    modules: [
      '/VTabs.vue',
      '/VTabsButton.vue',
      '/navigation/tabs.ts',
      '/TabsType.ts',
      '/TabsRole.ts',
      '/useSwipeByDnD.ts',
      '/scrollSideways.ts',
      '/parseRouteParams.ts',
    ],
  },
]

/** The same for the bundler. */
export const bundleGroups = bundles.map(({ name, modules, except = [], minShareCount, withImports = false }) => ({
  name,
  test: (id: string) => modules.some((part) => id.includes(part)) && !except.some((part) => id.includes(part)),
  ...(minShareCount !== undefined && { minShareCount }),
  includeDependenciesRecursively: withImports,
}))
