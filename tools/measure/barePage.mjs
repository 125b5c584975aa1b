import vue from '@vitejs/plugin-vue'
import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { build } from 'vite'

// Inside the project, so that it finds the same libraries.
const folder = fileURLToPath(new URL('../../.cache/bare-page', import.meta.url))
const outDir = join(folder, 'dist')

/**
 * Vue, router and store library, and as many questions to the server, one after another, as the application asks.
 * Vue's plug-in is there for its settings: without them the libraries bring their developer tools, and the bare page
 * is nearly twice as heavy as it need be.
 */
export async function buildBarePage(roundTrips, readyClass) {
  mkdirSync(folder, { recursive: true })
  writeFileSync(
    join(folder, 'index.html'),
    '<!doctype html><div id="app"></div><script type="module" src="./main.js"></script>',
  )
  writeFileSync(
    join(folder, 'main.js'),
    `import { createApp, h } from 'vue'
     import { createRouter, createWebHashHistory, RouterView } from 'vue-router'
     import { createPinia, defineStore } from 'pinia'
     const useStore = defineStore('bare', { state: () => ({ text: 'ready' }) })
     const Page = { render: () => h('p', useStore().text) }
     const router = createRouter({ history: createWebHashHistory(), routes: [{ path: '/:all(.*)*', component: Page }] })
     for (let trip = 0; trip < ${roundTrips}; trip++) await (await fetch('/api-2/time')).text()
     const app = createApp({ render: () => h(RouterView) }).use(createPinia()).use(router)
     await router.isReady()
     app.mount('#app')
     document.documentElement.classList.add('${readyClass}')`,
  )
  await build({
    configFile: false,
    root: folder,
    logLevel: 'error',
    plugins: [vue()],
    // Also under a test runner, which says otherwise.
    define: { 'process.env.NODE_ENV': '"production"' },
    build: { target: 'chrome94', outDir },
  })
  return outDir
}
