import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vite'
import { localBackend } from './backend/plugin.ts'
import { apiPlugin } from './tools/apiPlugin.ts'
import { iconSprite } from './tools/iconSprite.ts'
import { shellPage } from './tools/shellPage.ts'

export default defineConfig({
  plugins: [apiPlugin(), iconSprite(), vue(), shellPage(), localBackend()],
  publicDir: 'www',
  cacheDir: '.cache/vite',
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  build: { target: 'chrome94', outDir: 'dist', emptyOutDir: true },
})
