import { appEnvironment, type AppEnvironment } from '@/core/env'
import { useEventBusSubscription } from '@/core/bus'
import { useI18nStore } from '@/core/app/i18n'
import { QueryParameterName, RouteName, useQueryParameters } from '@/core/routing'
import { getRootStore } from '@/core/app/stores/modules'
import { useCopyToClipboard, useDialogs } from '@/core/app/ui-state/dialogs'
import { useThemeStore } from '@/core/app/ui-state/theme'
import { dataTestDirective } from '@/core/utils/dom'
import { useFormatMoney } from '@/customer/session'
import { useAnalytics } from '@/device/services/analytics'
import { cmsUtils } from '@/ui-kit/content/renderer/cmsUtils'
import { createPinia, type Pinia } from 'pinia'
import type { App } from 'vue'
import type { RouteLocationNamedRaw } from 'vue-router'
import { nativeDocumentLinkDirective } from './directives/nativeDocumentLink'

/** What every page draws with, the error pages of a failed start included. */
export function installPageBasics(app: App, pinia: Pinia = createPinia()): void {
  app.use(pinia)

  const texts = useI18nStore(pinia)
  const theme = useThemeStore(pinia)
  const { globalProperties } = app.config
  globalProperties.$t = texts.getTranslationFunction()
  Object.defineProperties(globalProperties, {
    $lang: { get: () => texts.lang },
    $locale: { get: () => texts.locale },
    $theme: {
      get: () => ({ theme: theme.theme, isDark: theme.isDark, isLight: theme.isLight, isAuto: theme.isAuto }),
    },
  })
}

const to = (name: string, extra: Omit<RouteLocationNamedRaw, 'name'> = {}): RouteLocationNamedRaw => ({
  ...extra,
  name,
})

function describeGlobals() {
  const formatMoney = useFormatMoney()
  const { showDialog, closeDialog, closeAllDialogs } = useDialogs()
  return {
    $showModal: showDialog,
    $closeModal: closeDialog,
    $destroyModals: closeAllDialogs,
    $routeName: RouteName,
    $to: to,
    $copyToClipboard: useCopyToClipboard().copy,
    // A template calls it on its component, which a store's own function would ask whether it is the store.
    $formatMoney: (...amount: Parameters<typeof formatMoney>) => formatMoney(...amount),
    $cmsUtils: cmsUtils,
    $busSafeSubscribe: useEventBusSubscription,
    $ymUtils: { phoneCall: useAnalytics().phoneCall },
  }
}

/** Everything that templates use without importing it. */
export function installGlobals(app: App, pinia: Pinia): void {
  installPageBasics(app, pinia)
  getRootStore()
  app.config.performance = useQueryParameters().getParameter(QueryParameterName.FRAMEWORK_PERFORMANCE) === 'true'

  app.directive('native-document-link', nativeDocumentLinkDirective)
  app.directive('data-test', dataTestDirective)

  Object.assign(app.config.globalProperties, describeGlobals())
  Object.defineProperty(app.config.globalProperties, 'process', { value: Object.freeze({ env: appEnvironment }) })
}

type Globals = Omit<ReturnType<typeof describeGlobals>, '$formatMoney'>

declare module 'vue' {
  interface ComponentCustomProperties extends Globals {
    readonly process: { readonly env: AppEnvironment }
  }
}
