export interface Printer {
  (...args: unknown[]): void
  extend: (namespace: string) => Printer
}

/** Writes to the console behind its namespace, with the time since its line before. */
export function createPrinter(namespace: string): Printer {
  let lastTime = performance.now()

  function print(...args: unknown[]): void {
    const now = performance.now()
    console.log(`${namespace} +${Math.round(now - lastTime)}ms`, ...args)
    lastTime = now
  }
  return Object.assign(print, { extend: (child: string) => createPrinter(`${namespace}:${child}`) })
}
