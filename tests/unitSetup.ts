import { resetApiClients } from '@/api/client/clients'
import { stubStartupConfig } from '@/api/client/testing/fakeServer'
import { resetEventsBus } from '@/core/bus'
import { appEnvironment, EnvKey, getEnvConstants, setEnvFlag } from '@/core/env'
import { resetRootStore } from '@/core/app/stores/modules'
import { disableAutoUnmount, enableAutoUnmount } from '@vue/test-utils'
import { createPinia, disposePinia, getActivePinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, vi } from 'vitest'

// This file runs again for each test file, while the library stays loaded.
disableAutoUnmount()

globalThis.fetch = async (address) => {
  const target = address instanceof Request ? address.url : address.toString()
  throw new Error(`A test has asked for ${target}. Stub the operation, or connect a back end with useBackendInTests.`)
}

// Runs behind the unmounting: hooks stand in reverse order. Stores that live on would ask the server for their texts.
afterEach(() => {
  const pinia = getActivePinia()
  if (pinia) disposePinia(pinia)
  resetApiClients()
})
enableAutoUnmount(afterEach)

beforeEach(() => {
  stubStartupConfig()
  // Stores of an earlier test must not go on listening.
  resetEventsBus()
  resetRootStore()
  setActivePinia(createPinia())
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
