/** What an idle callback may take when the web view cannot say how long it stays idle. */
const idleBudget = 50

/** Calls back when the web view is idle; where it cannot tell, almost at once. */
export function requestIdleCallbackSafe(callback: IdleRequestCallback, options?: IdleRequestOptions): number {
  if (typeof window.requestIdleCallback === 'function') return window.requestIdleCallback(callback, options)
  const start = performance.now()
  return window.setTimeout(() => {
    callback({
      didTimeout: false,
      timeRemaining: () => Math.max(0, idleBudget - (performance.now() - start)),
    })
  }, 1)
}
