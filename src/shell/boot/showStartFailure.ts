import { toError } from '@/core/errors'
import { useModuleTimersStore } from '@/core/app/stores/modules'
import { loadIcons } from '@/ui-kit/icons'
import { getActivePinia } from 'pinia'
import { createApp } from 'vue'
import { installPageBasics } from './globals'
import { showPlainNotice } from './showPlainNotice'

/** Takes the place of an application that could not start: a page that says why, with a button that helps. */
export async function showStartFailure(cause: unknown): Promise<void> {
  try {
    const [{ default: SimpleApp }, { getAppErrorComponent }] = await Promise.all([
      import('./SimpleApp.vue'),
      import('@/shell/pages/errors/getAppErrorComponent'),
    ])
    const app = createApp(SimpleApp)
    // The stores that exist serve on: a second set would ask the server everything once more.
    installPageBasics(app, getActivePinia())
    // A component that fails would leave an empty page and say so in the console only.
    app.config.throwUnhandledErrorInProduction = true
    app.component('SimpleAppDynamicComponent', getAppErrorComponent(toError(cause)))
    // The shell page carries those that this page draws; no others can be asked for now.
    void loadIcons(async () => '')
    app.mount('#app')
    // Nothing that they would keep fresh is on the screen.
    const timers = useModuleTimersStore()
    timers.setDefaultTimeout(0)
    timers.setModuleTimeouts({})
  } catch {
    showPlainNotice()
  }
}
