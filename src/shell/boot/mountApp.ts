import { toError } from '@/core/errors'
import type { App } from 'vue'

/**
 * A component that fails leaves its place empty, and the others go on. The root component's place is the whole page:
 * when that one fails, so has the start.
 */
export function mountApp(app: App, place: string | Element = '#app'): void {
  const { config } = app
  const { errorHandler } = config
  let failure: Error | undefined
  config.errorHandler = (error, component, information) => {
    if (component?.$parent === null) failure ??= toError(error)
    errorHandler?.(error, component, information)
  }
  app.mount(place)
  if (errorHandler) config.errorHandler = errorHandler
  else delete config.errorHandler
  if (!failure) return
  app.unmount()
  throw failure
}
