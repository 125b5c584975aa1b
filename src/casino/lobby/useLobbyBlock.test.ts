/*
 * Checks that a failing page request is neither repeated by further scrolling nor given up for
 * good.
 */
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { onPage } from '@/core/app/testing/onPage'
import { collectUnhandled } from '@/core/async/testing/collectUnhandled'
import { expect, it, vi } from 'vitest'
import { isGamesCategoryItem } from '../api/records'
import { useEgsLobbyStore } from '../stores/egsLobby.store'
import { useLobbyBlock } from './useLobbyBlock'

const t = useBackendInTests()

it('asks once for a page that fails, however much is scrolled, and again after a pause', async () => {
  const store = useEgsLobbyStore()
  await store.loadLobbyItems({})
  const { used: block } = onPage(() => useLobbyBlock({ preventItemsFetch: true }))
  const section = block.sections.value.filter(isGamesCategoryItem).find(({ next }) => next)!
  const before = section.games.length
  // Only the first call is rejected; later ones reach the real store method, so the repeated
  // request can succeed.
  const load = vi.spyOn(store, 'loadMoreLobbyItemGames').mockRejectedValueOnce(new Error('Down'))
  vi.useFakeTimers()

  const unhandled = await collectUnhandled(async () => {
    for (let scroll = 0; scroll < 5; scroll += 1) {
      block.onSectionScroll({ top: 0, height: 100 } as DOMRect, section)
      await vi.advanceTimersByTimeAsync(100)
    }
    // The five scrolls take 500 ms, well within the pause, so four of them must be ignored.
    expect(load).toHaveBeenCalledOnce()
    await vi.advanceTimersByTimeAsync(10_000)
  })
  // The single rejection comes from the first scroll; the ignored scrolls and the repeated request
  // add none.
  expect(unhandled).toHaveLength(1)
  await t.server.settle()
  expect(section.games.length).toBeGreaterThan(before)
})
