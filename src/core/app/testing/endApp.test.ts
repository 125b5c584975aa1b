/*
 * Starts an application with one self-refreshing module and one self-refreshing store, restarts
 * it, and checks that neither refreshes again, while a store first used after the restart can
 * still be created.
 */
import {
  BaseModuleActions,
  BaseModuleGetters,
  BaseModuleMutations,
  BaseModuleState,
  createStoreModule,
  useStoreModule,
  useSyncState,
} from '@/core/app/stores/modules'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { defineStore } from 'pinia'
import { expect, it, vi } from 'vitest'
import { restartApp } from './endApp'

it('lets nothing of the application before refresh itself, and takes in what comes late', async () => {
  vi.useFakeTimers()
  // Module and store share this mock, so a single count covers both.
  const refresh = vi.fn<() => Promise<void>>(async () => {})
  class RefreshingActions extends BaseModuleActions {
    override syncState = refresh
  }
  const parts = { state: BaseModuleState, getters: BaseModuleGetters, mutations: BaseModuleMutations }
  const module = createStoreModule({ ...parts, actions: RefreshingActions }, 'refreshing')
  const useRefreshingStore = defineStore('refreshing', () => useSyncState(refresh, 'refreshing'))
  const useLateStore = defineStore('late', () => ({}))

  restartApp()
  useStoreModule(() => module)
  useRefreshingStore()
  const busBefore = useEventsBus()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(refresh).toHaveBeenCalledTimes(2)

  restartApp()
  // The event goes out on the new bus, and ten times the earlier span passes. A leftover listener
  // or timer would raise the count above 2.
  useEventsBus().emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })
  await vi.advanceTimersByTimeAsync(600_000)
  expect(refresh).toHaveBeenCalledTimes(2)
  expect(useEventsBus()).not.toBe(busBefore)
  expect(useLateStore).not.toThrow()
})
