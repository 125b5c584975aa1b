import { defineConfig, mergeConfig } from 'vitest/config'
import viteConfig from './vite.config.ts'

export default mergeConfig(
  viteConfig,
  defineConfig({
    test: {
      reporters: ['default', './tests/countsReporter.ts'],
      experimental: { fsModuleCache: true },
      projects: [
        {
          extends: true,
          test: {
            name: 'unit',
            include: ['src/**/*.test.ts', 'backend/**/*.test.ts', 'tools/**/*.test.ts'],
            environment: 'happy-dom',
            setupFiles: ['tests/unitSetup.ts'],
            // Files share modules, page and storage: five times as fast, and the set-up file cleans between tests.
            pool: 'threads',
            isolate: false,
            sequence: { groupOrder: 0 },
          },
        },
      ],
    },
  }),
)
