import type { App } from 'vue'

/** A component that fails leaves its place empty. Where that is the whole page, the start has failed. */
export function mountApp(app: App, place: Element | null = document.querySelector('#app')): void {
  if (!place) throw new Error('The page has no element "#app". Nothing can be drawn.')
  app.mount(place)
  if (place.firstElementChild) return
  app.unmount()
  throw new Error('The application has drawn nothing. The log holds the cause.')
}
