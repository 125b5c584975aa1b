import { resetApiClients } from '@/api/client/clients'
import { stubStartupConfig } from '@/api/client/testing/fakeServer'
import { endApp } from '@/core/app/testing/endApp'
import { appEnvironment, EnvKey, getEnvConstants, setEnvFlag } from '@/core/env'
import { readAuthDataAnew } from '@/device/keystore'
import { disableAutoUnmount, enableAutoUnmount } from '@vue/test-utils'
import { afterEach, beforeEach, onTestFinished, vi } from 'vitest'
import './patience'

// This file runs again for each test file, while the library stays loaded.
disableAutoUnmount()

globalThis.fetch = async (address) => {
  const target = address instanceof Request ? address.url : address.toString()
  throw new Error(`A test has asked for ${target}. Stub the operation, or connect a back end with useBackendInTests.`)
}

// Runs behind the unmounting: hooks stand in reverse order. Stores that live on would ask the server for their texts.
afterEach(() => {
  endApp()
  resetApiClients()
})
enableAutoUnmount(afterEach)

// Test files share the page. A store of an earlier one would still hear that the customer has come back.
beforeEach(() => {
  const adding = vi.spyOn(document, 'addEventListener')
  onTestFinished(() => {
    for (const listener of adding.mock.calls) document.removeEventListener(...listener)
  })
})

beforeEach(() => {
  stubStartupConfig()
  // Tasks that came late have begun others.
  endApp()
  readAuthDataAnew()
  document.body.innerHTML = ''
  // A press that an earlier test never let go would hold hints and errors back.
  window.dispatchEvent(new MouseEvent('mouseup'))
  localStorage.clear()
  // A new text store begins with the language that the last one has left there.
  setEnvFlag(EnvKey.LANGUAGE, getEnvConstants().LANGUAGE_RU_RU, appEnvironment)
})

afterEach(() => {
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
  // After the mocks: one made of a faked timer would put that back for the files that follow.
  vi.useRealTimers()
})
