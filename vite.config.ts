import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import { defineConfig, type Plugin } from 'vite'
import { localBackend } from './backend/plugin.ts'
import { generateApi } from './tools/generate-api.mjs'
import { iconSprite } from './tools/iconSprite.ts'

/** The typed request functions are made from the schema and the documents, in every mode and on every change. */
function apiPlugin(): Plugin {
  return {
    name: 'generate-api',
    configResolved: () => generateApi(),
    configureServer({ watcher }) {
      watcher.on('change', (file) => {
        if (file.endsWith('.graphql')) generateApi()
      })
    },
  }
}

export default defineConfig({
  plugins: [apiPlugin(), iconSprite(), vue(), localBackend()],
  publicDir: 'www',
  cacheDir: '.cache/vite',
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  build: { target: 'chrome94', outDir: 'dist', emptyOutDir: true },
})
