/*
 * Hangs an object on the window through which a tester can read the login state, navigate,
 * synchronise stores and provoke API errors. Stores are looked up when a function is called, not
 * at installation, and failures travel over the event bus.
 */
import {
  ApiConnectionError,
  ApiRequestAbortedError,
  ApiServiceUnavailableError,
  ApiTechnicalError,
  GqlApiAccessDeniedError,
} from '@/api/client'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { RouteName } from '@/core/routing'
import { useAuthStore } from '@/core/app/stores/session'
import type { AppRouter } from '@/core/app/stores/router'
import { useSeoMeta } from '@/core/app/ui-state/page-meta'
import { useCustomerDataStore, useUserStore } from '@/customer/session'
import type { RouteParamsRawGeneric } from 'vue-router'

type Parameters = RouteParamsRawGeneric

/** For people who test from a developer's address: looks into the running application, and makes things go wrong. */
export function installDebuggingApi(router: AppRouter, page = window as { mainApp?: object }): void {
  const bus = useEventsBus()
  // The error is emitted, not thrown, so the bus listeners get it as they would any other API
  // error event.
  const fail = (error: unknown) => bus.emit(AppBusEvent.API_ERROR, { error })

  // An object that is already there is kept and extended; members of the same name are
  // overwritten.
  page.mainApp ??= {}
  Object.assign(page.mainApp, {
    isDevIP: true,
    user: {
      getLogin: () => useCustomerDataStore().login,
      isLoggedIn: () => useAuthStore().isLoggedIn,
      logout: () => useUserStore().logout(),
      forgotSession: async () => useAuthStore().forgotSession(),
    },
    errors: {
      apiConnectionError: () => fail(new ApiConnectionError()),
      apiTechnicalError: () => fail(new ApiTechnicalError()),
      apiServiceUnavailableError: () => fail(new ApiServiceUnavailableError()),
      apiRequestAbortedError: () => fail(new ApiRequestAbortedError()),
      apiAccessDeniedError: () => fail(new GqlApiAccessDeniedError({ extensions: { errorCode: 'ACCESS_DENIED' } })),
      apiCustomError: (error: unknown = new Error('Custom public API error')) => fail(error),
    },
    router: Object.freeze({
      push: (name: string, params: Parameters = {}) => router.push({ name, params }),
      replace: (name: string, params: Parameters = {}) => router.replace({ name, params }),
      back: () => router.back(),
      forward: () => router.forward(),
    }),
    syncState: () => bus.emit(AppBusEvent.SYNC_STORE_STATE, {}),
    scrollbarScrollTo: (scrollbar: unknown, el: unknown) =>
      bus.emit(AppBusEvent.QA_SCROLLBAR_SCROLL_TO, { scrollbar, el }),
  })

  // Gives a setter that throws, so a mistaken assignment is reported with a clear message instead
  // of passing unnoticed.
  const refuse = (message: string) => () => {
    throw new Error(message)
  }
  // Properties defined this way cannot be redefined, so a second installation on the same object
  // would throw here.
  Object.defineProperties(page.mainApp, {
    metaInfo: {
      // Read anew at each access, so the answer follows the current page.
      get: () => readMetaInfo(router),
      set: refuse('Cannot redefine readonly property "metaInfo".'),
    },
    routeName: {
      // A frozen copy: a tester cannot change the route names that the application itself uses.
      get: () => Object.freeze({ ...RouteName }),
      set: refuse('Cannot redefine readonly property "routeName". Use configuration for change app navigation'),
    },
  })
}

/**
 * Unwraps the refs into a snapshot of this moment. The freezing is shallow: it covers the fields,
 * not the objects they hold.
 */
function readMetaInfo(router: AppRouter) {
  const { metaParameters, metaTitle, metaTags, metaScripts, spintaxMetaInfo, spintaxMetaData } = useSeoMeta({ router })
  return Object.freeze({
    componentsMetaParameters: metaParameters.value,
    title: metaTitle.value,
    tags: metaTags.value,
    scripts: metaScripts.value,
    spintaxMetaInfo: spintaxMetaInfo.value,
    spintaxConfig: spintaxMetaData.value,
  })
}
