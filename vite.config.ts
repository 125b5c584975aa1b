import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import { defineConfig, type Plugin } from 'vite'
import { localBackend } from './backend/plugin.ts'
import { apiPlugin } from './tools/apiPlugin.ts'
import { iconSprite } from './tools/iconSprite.ts'
import { routeFiles } from './tools/routeFiles.ts'
import { shellPage } from './tools/shellPage.ts'

/** What all pages of a customer need; cut apart by its users it would be a dozen files. */
const customerStores = [
  'user.store',
  'customerData.store',
  'customerFinance.store',
  'bonus.module',
  'frontNotifications.store',
  'customerNotifications.module',
]

/**
 * What many pages with prices share goes into two files, which compress better than the thirty that it would make.
 * The home page needs only the first.
 */
const lineGround = /\/sportline\/(data\/(?!event|statistics|widgets)|screens\/(?!.*\/route\/))/
const lineLists =
  /\/sportline\/(data\/(segment|sports)|screens\/rows\/blocks)\/|SportlineApiService|pendingList|RepeatedList|SportsListBuilder|prebuildEvents/
const sharedByPages = { minShareCount: 5, includeDependenciesRecursively: false }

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
            { name: 'line-lists', test: lineLists, ...sharedByPages },
            { name: 'line', test: lineGround, ...sharedByPages },
            { name: 'realtime', test: /node_modules\/pusher-js\/|\/crm\/pusherChannel/ },
            { name: 'customer', test: (id) => customerStores.some((store) => id.endsWith(`/${store}.ts`)) },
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
