import { appEnvironment, initEnvironment } from '@/core/env'
import { createConfiguredApp } from './createConfiguredApp'
import { showStartFailure } from './showStartFailure'

/** Runs when the bundle has been read: the phone says when it is ready, also when it was so before. */
export function bootstrapApp(): void {
  initEnvironment({
    url: new URL(window.location.href),
    userAgent: navigator.userAgent,
    environment: appEnvironment,
  })
  document.addEventListener(
    'deviceready',
    () => {
      createConfiguredApp().catch(async (error: unknown) => {
        // Whatever failed, the customer gets a page that says so and offers a way out.
        await showStartFailure(error)
        console.error(error)
      })
    },
    { once: true },
  )
}
