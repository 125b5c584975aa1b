/*
 * Checks how the cybersport SEO controller waits for the store to select a discipline before it
 * adds the region id to the route. The tests start the wait first and change the selection
 * afterwards, on fake timers.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import type { AppRouter } from '@/core/app/stores/router'
import { useSportlineCybersportStore } from '@/sportline/data'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { shallowRef } from 'vue'
import { START_LOCATION } from 'vue-router'
import CybersportPageSeoController from './route/CybersportPageSeoController'

const dota = { region: { id: '77', navigationParameters: { urlName: 'Dota2' } } }
const selected = shallowRef<typeof dota | null>(null)

beforeEach(() => {
  vi.useFakeTimers()
  stubOperations({})
  selected.value = null
  const store = useSportlineCybersportStore()
  // The getter reads a shallowRef, so the controller's watch fires as soon as a test sets
  // `selected`.
  vi.spyOn(store, 'activeRegionElement', 'get').mockImplementation(() => selected.value as never)
})
afterEach(() => vi.useRealTimers())

const open = (params: Record<string, string>) =>
  new CybersportPageSeoController().getSeoConfig({} as AppRouter, START_LOCATION, { ...START_LOCATION, params })

it('asks for the texts of a discipline by its id, once the page has selected it', async () => {
  const route = open({ region: 'DOTA2' })
  selected.value = dota
  expect((await route).params).toEqual({ region: 'DOTA2', id: '77' })
})

it('does not give all events the id of the discipline that was open before', async () => {
  selected.value = dota
  const route = open({})
  // Without a region the wait is for no selection, so only this line lets the promise resolve.
  selected.value = null
  expect((await route).params).toEqual({})
})

it('gives up without a reason when the discipline never comes', async () => {
  const outcome = open({ region: 'no-such-game' }).catch((reason: unknown) => ({ reason }))
  // The wait lasts 5000 ms and rejects without an argument, hence the undefined reason.
  await vi.advanceTimersByTimeAsync(5000)
  expect(await outcome).toEqual({ reason: undefined })
})
