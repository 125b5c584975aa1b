import { getRootStore } from '@/core/stores/modules'
import { RouteName } from '@/core/routing'
import { useI18nStore } from '@/core/i18n'
import { dataTestDirective } from '@/core/utils/dom'
import { createHead } from '@unhead/vue/client'
import { createPinia, type Pinia } from 'pinia'
import type { App } from 'vue'

/** What every page draws with, the error pages of a failed start included. */
export function installPageBasics(app: App, pinia: Pinia = createPinia()): void {
  app.use(pinia)
  app.use(createHead())

  const texts = useI18nStore(pinia)
  const { globalProperties } = app.config
  globalProperties.$t = texts.getTranslationFunction()
  Object.defineProperties(globalProperties, {
    $lang: { get: () => texts.lang },
    $locale: { get: () => texts.locale },
  })
}

export function installGlobals(app: App): void {
  installPageBasics(app)
  getRootStore()
  app.directive('data-test', dataTestDirective)
  app.config.globalProperties.$routeName = RouteName
}

declare module 'vue' {
  interface ComponentCustomProperties {
    $routeName: typeof RouteName
  }
}
