/** The part of a frame that one piece of work may take. */
const slice = 8

/**
 * For long loops: awaited after every step, it lets the page draw and react once the work has taken its part of a
 * frame. What the callers of a step do with its result counts as part of the step.
 */
export function createPace(): () => Promise<void> {
  let since = performance.now()
  return async () => {
    await Promise.resolve()
    if (performance.now() - since < slice) return
    await new Promise((resolve) => {
      setTimeout(resolve)
    })
    since = performance.now()
  }
}
