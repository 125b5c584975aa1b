import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import { defineConfig, type Plugin } from 'vite'
import { localBackend } from './backend/plugin.ts'
import { apiPlugin } from './tools/apiPlugin.ts'
import { iconSprite } from './tools/iconSprite.ts'
import { routeFiles } from './tools/routeFiles.ts'
import { shellPage } from './tools/shellPage.ts'

/** Small modules that mostly come together. Apart they would be dozens of files, and each costs a request. */
const together = {
  /** What all pages of a customer need. */
  customer: [
    'user.store.ts',
    'customerData.store.ts',
    'customerFinance.store.ts',
    'bonus.module.ts',
    'frontNotifications.store.ts',
    'customerNotifications.module.ts',
  ],
  /** What most pages need until their content is there. */
  loading: [
    'LoaderMasked.vue',
    'VLoaderMargin.ts',
    'VLoader.vue',
    'VLoaderDelayed.vue',
    'useDelayedLoader.ts',
    'LoadFailure.vue',
    'VBadge.vue',
    'BadgeKind.ts',
    'guards/builders.ts',
    'guards/objects.ts',
    'dom/browser.ts',
    'useAwaitCondition.ts',
    'useIntersectionObserver.ts',
    'RequestOrder.ts',
  ],
  time: ['DateTime.ts', 'LocaleDate.ts', 'TimeLeft.ts', 'padZero.ts', 'PluralForm.ts', 'usePluralText.ts'],
  meta: ['seoMetaStorage.store.ts', 'useSeoMetaParameters.ts', 'metaParameters.ts', 'spintaxMeta.ts'],
  tabs: [
    'VTabs.vue',
    'VTabsButton.vue',
    'navigation/tabs.ts',
    'TabsType.ts',
    'TabsRole.ts',
    'useSwipeByDnD.ts',
    'scrollSideways.ts',
    'parseRouteParams.ts',
  ],
}

/**
 * What many pages with prices share goes into a few files, which compress better than the thirty that it would make.
 * The home page needs only the first.
 */
const line =
  /\/sportline\/(data\/(?!event|statistics|widgets)|screens\/(?!.*\/route\/))|ChevronIcon|\/api\/generated\/(operations\/\w*(CustomerLeague|CustomerMatch|Favorite|ubscribe)|enums\/(Kickoff|SportFamily|\w+TimerMode))/
const lineLists =
  /\/sportline\/(data\/(segment|sports)\/|screens\/(rows\/blocks\/|filters\/(?!LoaderMasked)))|SportlineApiService|pendingList|SportsListBuilder|prebuildEvents|SportIcon|VLazyRender|useSwiperSlideToActive/
const segmentPages = /\/sportline\/screens\/segment\/|SportEventsComingHeader|VCover/

/** Without what these modules import: other pages need that too. */
const alone = { includeDependenciesRecursively: false }

/** Left to read the TypeScript itself, the bundler writes the values of enumerations where they are used. */
const inlineEnums: Plugin = { name: 'inline-enums', apply: 'build', config: () => ({ oxc: { exclude: /\.ts$/ } }) }

export default defineConfig({
  // All components are written with `<script setup>`, so the other way of writing them need not be shipped.
  plugins: [
    inlineEnums,
    apiPlugin(),
    routeFiles(),
    iconSprite(),
    vue({ features: { optionsAPI: false } }),
    shellPage(),
    localBackend(),
  ],
  publicDir: 'www',
  cacheDir: '.cache/vite',
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  build: {
    target: 'chrome94',
    outDir: 'dist',
    emptyOutDir: true,
    // Every web view of the target knows it.
    modulePreload: { polyfill: false },
    rolldownOptions: {
      output: {
        codeSplitting: {
          groups: [
            { name: 'index', tags: ['$initial'], priority: 1 },
            // Alone, each CommonJS library makes the bundler's helpers a file of their own, which every start loads.
            { name: 'jsonschema', test: /node_modules\/jsonschema\/|isValidByJsonSchema/ },
            { name: 'segment-pages', test: segmentPages, minShareCount: 2, ...alone },
            { name: 'line-lists', test: lineLists, minShareCount: 3, ...alone },
            { name: 'line', test: line, minShareCount: 5, ...alone },
            { name: 'realtime', test: /node_modules\/pusher-js\/|\/crm\/pusherChannel/ },
            ...Object.entries(together).map(([name, files]) => ({
              name,
              // The style sheet of a component carries a query.
              test: (id: string) => files.some((file) => id.split('?', 1)[0]!.endsWith(`/${file}`)),
              includeDependenciesRecursively: name === 'customer',
            })),
          ],
        },
      },
      treeshake: {
        // Importing one thing from a folder's index must not bring the whole folder into the first screen.
        moduleSideEffects: [{ test: /\/src\/.*\/index\.ts$/, sideEffects: false }],
      },
    },
  },
})
