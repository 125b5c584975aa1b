import { toError } from '@/core/errors'
import { getActivePinia } from 'pinia'
import { createApp } from 'vue'
import { installPageBasics } from './globals'

/** Takes the place of an application that could not start: a page that says why, with a button that helps. */
export async function showStartFailure(cause: unknown): Promise<void> {
  try {
    const [{ default: SimpleApp }, { getAppErrorComponent }] = await Promise.all([
      import('./SimpleApp.vue'),
      import('@/shell/pages/errors/getAppErrorComponent'),
    ])
    const app = createApp(SimpleApp)
    // The stores that exist go on; a second set would ask the server everything once more.
    installPageBasics(app, getActivePinia())
    app.component('SimpleAppDynamicComponent', getAppErrorComponent(toError(cause)))
    app.mount('#app')
  } catch {
    showPlainNotice()
  }
}

/** The last resort, for when not even the code of the error page can be had. */
function showPlainNotice() {
  const text = document.createElement('p')
  text.textContent = 'Не удалось запустить приложение. Проверьте соединение с интернетом и повторите попытку.'
  const button = document.createElement('button')
  button.type = 'button'
  button.textContent = 'Повторить'
  button.addEventListener('click', () => window.location.reload())

  document.querySelector('#app')?.replaceChildren(text, button)
  document.documentElement.classList.add('app__content-ready')
}
