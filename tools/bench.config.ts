// Runs the benchmarks beside it: npx vitest bench --run --config tools/bench.config.ts
import { defineConfig, mergeConfig } from 'vitest/config'
import viteConfig from '../vite.config.ts'

export default mergeConfig(
  viteConfig,
  defineConfig({ test: { environment: 'happy-dom', benchmark: { include: ['tools/bench-*.ts'] } } }),
)
