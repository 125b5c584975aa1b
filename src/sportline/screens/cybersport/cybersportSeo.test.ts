import type { AppRouter } from '@/core/app/stores/router'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { shallowReactive } from 'vue'
import { START_LOCATION } from 'vue-router'
import CybersportPageSeoController from './route/CybersportPageSeoController'

const dota = { region: { id: '77', navigationParameters: { urlName: 'Dota2' } } }
const store = shallowReactive<{ activeRegionElement: typeof dota | null }>({ activeRegionElement: null })
vi.mock('@/sportline/data', () => ({ useSportlineCybersportStore: () => store }))

beforeEach(() => {
  vi.useFakeTimers()
  store.activeRegionElement = null
})
afterEach(() => vi.useRealTimers())

const open = (params: Record<string, string>) =>
  new CybersportPageSeoController().getSeoConfig({} as AppRouter, START_LOCATION, { ...START_LOCATION, params })

it('asks for the texts of a discipline by its id, once the page has selected it', async () => {
  const route = open({ region: 'DOTA2' })
  store.activeRegionElement = dota
  expect((await route).params).toEqual({ region: 'DOTA2', id: '77' })
})

it('does not give all events the id of the discipline that was open before', async () => {
  store.activeRegionElement = dota
  const route = open({})
  store.activeRegionElement = null
  expect((await route).params).toEqual({})
})

it('gives up without a reason when the discipline never comes', async () => {
  const outcome = open({ region: 'no-such-game' }).catch((reason: unknown) => ({ reason }))
  await vi.advanceTimersByTimeAsync(5000)
  expect(await outcome).toEqual({ reason: undefined })
})
