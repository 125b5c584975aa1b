import { resetApiClients } from '@/api/client/clients'
import { stubStartupConfig } from '@/api/client/testing/fakeServer'
import { endApp } from '@/core/app/testing/endApp'
import { appEnvironment, EnvKey, getEnvConstants, setEnvFlag } from '@/core/env'
import { getBootstrapTranslations, provideErrorTranslations } from '@/core/errors'
import { ServerTime } from '@/core/utils/date'
import { readAuthDataAnew } from '@/device/keystore'
import { provideReports } from '@/device/services/analytics'
// Listens to the window as long as its module is loaded, so no test may be the first to load it.
import '@/forms/core/afterTap'
import { disableAutoUnmount, enableAutoUnmount } from '@vue/test-utils'
import { afterEach, beforeEach, onTestFinished, vi } from 'vitest'
import './patience'
import { endTimers } from './timers'

// This file runs again for each test file, while the library stays loaded.
disableAutoUnmount()

globalThis.fetch = async (address) => {
  const target = address instanceof Request ? address.url : address.toString()
  throw new Error(`A test has asked for ${target}. Stub the operation, or connect a back end with useBackendInTests.`)
}

// Runs behind the unmounting: hooks stand in reverse order. Stores that live on would ask the server for their texts.
afterEach(() => {
  endApp()
  endTimers()
  resetApiClients()
  // What late tasks begin until the next test starts no timers: they would ask while the next file loads.
  appEnvironment.ENV_PRERENDER = '1'
})
enableAutoUnmount(afterEach)

// Test files share the page. A store of an earlier one would still hear that the customer has come back.
beforeEach(() => {
  for (const target of [document, window]) {
    const adding = vi.spyOn(target as Document, 'addEventListener')
    onTestFinished(() => {
      for (const listener of adding.mock.calls) target.removeEventListener(...listener)
    })
  }
})

beforeEach(() => {
  stubStartupConfig()
  // Tasks that came late have begun others.
  endApp()
  readAuthDataAnew()
  provideReports()
  provideErrorTranslations((key) => getBootstrapTranslations()[key])
  // Its setter reads the clock once more, which may have gone on by a millisecond.
  ServerTime['timeShift'] = 0
  document.body.innerHTML = ''
  // A press that an earlier test never let go would hold hints and errors back.
  window.dispatchEvent(new MouseEvent('mouseup'))
  localStorage.clear()
  sessionStorage.clear()
  window.history.replaceState(null, '', '/')
  for (const entry of Object.keys(appEnvironment)) delete appEnvironment[entry]
  setEnvFlag(EnvKey.LANGUAGE, getEnvConstants().LANGUAGE_RU_RU, appEnvironment)
})

afterEach(() => {
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
  // After the mocks: one made of a faked timer would put that back for the files that follow.
  vi.useRealTimers()
})
