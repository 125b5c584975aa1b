import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vite'
import { localBackend } from './backend/plugin.ts'
import { apiPlugin } from './tools/apiPlugin.ts'
import { bundleGroups } from './tools/bundles.ts'
import { iconSprite } from './tools/iconSprite.ts'
import { routeFiles } from './tools/routeFiles.ts'
import { shellPage } from './tools/shellPage.ts'
import { smallerScripts } from './tools/smallerScripts.ts'

export default defineConfig({
  // All components are written with `<script setup>`, so the other way of writing them need not be shipped.
  plugins: [
    apiPlugin(),
    routeFiles(),
    iconSprite(),
    vue({ features: { optionsAPI: false } }),
    smallerScripts,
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
    // The licences of the bundled libraries ask for their notice in every copy, so it lies where packages take it along.
    license: { fileName: 'licenses.md' },
    // Every web view of the target knows it.
    modulePreload: { polyfill: false },
    rolldownOptions: {
      output: {
        codeSplitting: {
          groups: [
            { name: 'index', tags: ['$initial'], priority: 1 },
            // Alone, each CommonJS library makes the bundler's helpers a file of their own, which every start loads.
            { name: 'jsonschema', test: /node_modules\/jsonschema\/|isValidByJsonSchema/ },
            { name: 'realtime', test: /node_modules\/pusher-js\/|\/crm\/pusherChannel/ },
            ...bundleGroups,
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
