import { memoize } from '@/core/async'

const probeUnits = ['a', 'A', 'я', 'Я', '1', ' ', '.', '-', 'a ', 'a.', 'a1']
const longestProbe = 40
/** In milliseconds: a thousand times what a sound pattern takes. */
const patience = 5

function isSlowOn(pattern: RegExp, text: string): boolean {
  const start = performance.now()
  pattern.test(text)
  return performance.now() - start > patience
}

/**
 * A pattern such as "^([a-z]+ ?)+$" takes twice as long for each letter of a text that fails at its end, and a match
 * cannot be interrupted. So it is tried on such texts, one letter longer each time, and given up while that is cheap.
 */
function backtracks(pattern: RegExp): boolean {
  return probeUnits.some((unit) => {
    for (let count = 1; count <= longestProbe; count += 1) {
      const text = `${unit.repeat(count)}\0`
      // Several times, because the page may have been held up by something else.
      if ([1, 2, 3].every(() => isSlowOn(pattern, text))) return true
    }
    return false
  })
}

function compile(source: string, flags: string): RegExp | undefined {
  try {
    return new RegExp(source, flags)
  } catch {
    return undefined
  }
}

/** Whether a pattern of the server compiles here, with the "u" flag or without, and will not freeze the page. */
export const isUsablePattern = memoize((source: string): boolean => {
  const pattern = compile(source, 'u') ?? compile(source, '')
  return pattern !== undefined && !backtracks(pattern)
})
