/*
 * Counts how often the wrapped function really runs, to show which calls are taken as the same one
 * and where results are kept. The table compares two calls on a fresh memoized function; the later
 * tests cover failures and the cache per object or shared.
 */
import { expect, it, vi } from 'vitest'
import { Memoize, memoize } from '.'

const record = { id: 1 }

// A row expects 1 run when the second call finds the first one's result. Each argument leads one
// node deeper, so [1, 2] misses the result stored for [1].
it.each([
  { calls: 'one record twice', first: [record], second: [record], runs: 1 },
  { calls: 'equal records', first: [{ id: 1 }], second: [{ id: 1 }], runs: 2 },
  {
    calls: 'equal records, compared by text',
    first: [{ id: 1 }],
    second: [{ id: 1 }],
    options: { serialize: true },
    runs: 1,
  },
  { calls: 'a list and its text', first: [[1]], second: ['[1]'], options: { serialize: true }, runs: 2 },
  { calls: 'two functions', first: [() => 1], second: [() => 2], options: { serialize: true }, runs: 2 },
  { calls: 'a number and its text', first: [1], second: ['1'], runs: 2 },
  { calls: 'a longer call', first: [1], second: [1, 2], runs: 2 },
  { calls: 'no arguments', first: [], second: [], runs: 1 },
  {
    calls: 'an excepted argument',
    first: ['now', 1],
    second: ['now', 1],
    options: { exceptWhen: (one: unknown) => one === 'now' },
    runs: 2,
  },
])('$calls: $runs run(s)', ({ first, second, options, runs }) => {
  // The result is absent, which must count as a result.
  const work = vi.fn((..._args: unknown[]): void => {})
  const memoized = memoize(work, options)
  memoized(...first)
  memoized(...second)
  expect(work).toHaveBeenCalledTimes(runs)
})

it('forgets a call that throws and keeps a promise that fails', async () => {
  const work = vi.fn((id: number) => {
    // The mock records a call before running it, so the length is 1 during the first call, which
    // alone throws.
    if (work.mock.calls.length === 1) throw new Error('not yet')
    return Promise.reject(new Error(`no ${id}`))
  })
  const memoized = memoize(work)
  expect(() => memoized(7)).toThrow('not yet')
  const failed = memoized(7)
  expect(memoized(7)).toBe(failed)
  await expect(failed).rejects.toThrow('no 7')
})

it('keeps results for each object, or for all when shared', () => {
  let runs = 0
  class Page {
    constructor(readonly title: string) {}
    @Memoize()
    own() {
      return `${this.title} ${++runs}`
    }
    @Memoize({ shared: true })
    common() {
      return `${this.title} ${++runs}`
    }
  }
  const [a, b] = [new Page('a'), new Page('b')]
  expect([a.own(), b.own(), a.own(), b.own()]).toEqual(['a 1', 'b 2', 'a 1', 'b 2'])
  // The shared cache ignores the object, so b receives the text made for a and the counter stays
  // at 3.
  expect([a.common(), b.common()]).toEqual(['a 3', 'a 3'])
  function named() {}
  expect(memoize(named).name).toBe('named_memoized')
})
