import { defineConfig, mergeConfig } from 'vitest/config'
import { BaseSequencer, type TestSpecification } from 'vitest/node'
import viteConfig from './vite.config.ts'

/** Small files that take long. Vitest begins with large ones, and in the end a single thread would work on these. */
const longTests =
  /leftovers\/leftovers|money\/trial|tools\/start|sportline\/priceLists|tour\/(customer|guest|slow|strike|offline)/

class LongestFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
    const sorted = await super.sort(files)
    const isLong = ({ moduleId }: TestSpecification) => longTests.test(moduleId)
    return [...sorted.filter(isLong), ...sorted.filter((file) => !isLong(file))]
  }
}

export default mergeConfig(
  viteConfig,
  defineConfig({
    test: {
      reporters: ['default', './tests/countsReporter.ts'],
      // What passing tests print would hide the failures.
      silent: 'passed-only',
      // A test that is the first to load a part of the application waits for its translation.
      testTimeout: 30_000,
      hookTimeout: 30_000,
      expect: { poll: { timeout: 20_000 } },
      sequence: { sequencer: LongestFirst },
      projects: [
        {
          extends: true,
          test: {
            name: 'unit',
            include: ['src/**/*.test.ts', 'backend/**/*.test.ts', 'tools/**/*.test.ts', 'tests/money/*.test.ts'],
            exclude: ['**/*.alone.test.ts'],
            environment: 'happy-dom',
            setupFiles: 'tests/unitSetup.ts',
            // Files share modules, page and storage: five times as fast, and the set-up file cleans between tests.
            pool: 'threads',
            isolate: false,
            sequence: { groupOrder: 0 },
          },
        },
        {
          extends: true,
          test: {
            name: 'alone',
            include: ['src/**/*.alone.test.ts'],
            environment: 'happy-dom',
            setupFiles: ['tests/unitSetup.ts'],
            // These tests change what all files of a thread share: the time zone, or modules for good.
            pool: 'forks',
            sequence: { groupOrder: 0 },
          },
        },
        {
          extends: true,
          test: {
            name: 'leftovers',
            include: ['tests/leftovers/*.test.ts'],
            environment: 'happy-dom',
            setupFiles: ['tests/unitSetup.ts'],
            hookTimeout: 120_000,
            sequence: { groupOrder: 0 },
          },
        },
        {
          extends: true,
          test: {
            name: 'e2e',
            include: ['tests/{e2e,phone}/**/*.test.ts'],
            environment: 'node',
            globalSetup: ['tests/e2e/globalSetup.ts'],
            testTimeout: 60_000,
            hookTimeout: 60_000,
            // The browsers of several files share the machine.
            expect: { poll: { timeout: 10_000 } },
            maxWorkers: '50%',
            // On a full machine a tap can meet what comes by the clock. The report marks a journey that needed this.
            retry: 1,
            sequence: { groupOrder: 1 },
          },
        },
      ],
    },
  }),
)
