import type { SerializedError } from 'vitest'
import type { Reporter, TestModule } from 'vitest/node'

/** Ends the run with one plain line of counts; an error outside any test counts as a failure. */
export default class CountsReporter implements Reporter {
  onTestRunEnd(modules: readonly TestModule[], errors: readonly SerializedError[]): void {
    const states = modules.flatMap((module) => [...module.children.allTests()].map((test) => test.result().state))
    const count = (state: string) => states.filter((one) => one === state).length
    const failedFiles = modules.filter((module) => module.errors().length > 0).length
    const failed = count('failed') + failedFiles + errors.length
    // After the other reporters' closing lines.
    process.once('exit', () => console.log(`${count('passed')} passed, ${failed} failed, ${count('skipped')} skipped`))
  }
}
