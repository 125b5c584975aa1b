import { appEnvironment, initEnvironment } from '@/core/env'
import { toLogData } from '@/core/errors'
import { hideFailedPictures } from '@/ui-kit/media/hideFailedPictures'
import { createConfiguredApp } from './createConfiguredApp'
import { showStartFailure } from './showStartFailure'

/** Runs when the bundle has been read: the phone says when it is ready, also when it was so before. */
export function bootstrapApp(): void {
  for (const [key, value] of Object.entries(appEnvironment)) {
    console.warn(`Unexpected configured environment key '${key}'=='${value}'. These will lead to unexpected behaviour.`)
  }
  const url = new URL(window.location.href)
  // Its query could ask for a snapshot of the page, as for search engines: by anybody's link all timers would stop, and
  // another site would count as the application's own.
  url.search = ''
  initEnvironment({ url, userAgent: navigator.userAgent, environment: appEnvironment })
  hideFailedPictures()

  document.addEventListener(
    'deviceready',
    () => {
      createConfiguredApp().catch(async (error: unknown) => {
        // Whatever failed, the customer gets a page that says so and offers a way out.
        await showStartFailure(error)
        console.error('The application has not started.', toLogData(error))
      })
    },
    { once: true },
  )
}
