/*
 * Checks which prompt a path finds, and when that prompt unfolds and folds on the page. The timing
 * tests run usePagePrompt on fake timers with stubbed prompts, and move between pages through the
 * router store.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { useRouterStore } from '@/core/app/stores/router'
import { onPage } from '@/core/app/testing/onPage'
import { expect, it, vi } from 'vitest'
import type { RouteLocationNormalizedLoaded } from 'vue-router'
import { findPrompt } from './promptMatch'
import { usePagePrompt } from './usePagePrompt'

/**
 * '/(' makes an invalid expression and '/live#top' contains '#', so neither pattern applies, and
 * neither stops the search.
 */
const prompts = [
  { id: 'broken', urls: ['/(', '/live#top'] },
  { id: 'sports', urls: ['/sports/*'] },
  { id: 'later', urls: ['/sports/football', '/Live/'] },
]

// '/sports/football' fits two prompts and the earlier one wins. '/sports/' loses its slash and
// then lacks the part that '*' needs; a hyphen is outside what '*' accepts.
it.each([
  ['/sports/football', 'sports'],
  ['/Sports/Football/?tab=1', 'sports'],
  ['/live', 'later'],
  ['/sports', undefined],
  ['/sports/', undefined],
  ['/sports/foot-ball', undefined],
])('finds for %s the prompt %s', (path, id) => {
  expect(findPrompt(prompts, path)?.id).toBe(id)
})

it('unfolds a prompt once after its delay, which begins anew with each visit', async () => {
  vi.useFakeTimers()
  const items = [{ id: '1', urls: ['/deposits', '/deposits/*'], timeout: 2_000, hideCondition: 'SECONDS_3' }]
  stubOperations({ getInlineChats: () => ({ items }) })
  const { isWidgetOpened } = onPage(() => usePagePrompt(() => false)).used
  async function stay(fullPath: string, time: number) {
    useRouterStore().setCurrentRoute({ fullPath, meta: {} } as RouteLocationNormalizedLoaded)
    await vi.advanceTimersByTimeAsync(time)
    return isWidgetOpened.value
  }

  expect(await stay('/deposits', 1_500)).toBe(false)
  expect(await stay('/live', 1_500)).toBe(false)
  expect(await stay('/deposits', 1_500)).toBe(false)
  // 1,500 and 1,000 ms on the same page make 2,500, past the delay of 2,000; the earlier visit
  // does not count.
  expect(await stay('/deposits', 1_000)).toBe(true)
  expect(await stay('/deposits', 3_000)).toBe(false)
  // Both addresses find prompt '1', so the watcher on its id does not run again.
  expect(await stay('/deposits/card', 2_500)).toBe(false)
})

it.each(['click', 'input'])('folds a prompt at any %s on the page', async (action) => {
  vi.useFakeTimers()
  const items = [{ id: '1', urls: ['/deposits'], timeout: 0, hideCondition: 'ON_OUTSIDE_CLICK' }]
  stubOperations({ getInlineChats: () => ({ items }) })
  const { isWidgetOpened } = onPage(() => usePagePrompt(() => false)).used
  useRouterStore().setCurrentRoute({ fullPath: '/deposits', meta: {} } as RouteLocationNormalizedLoaded)
  await vi.advanceTimersByTimeAsync(1_000)
  expect(isWidgetOpened.value).toBe(true)

  // This event does not bubble; the listener on the document gets it because it listens in the
  // capture phase.
  document.body.dispatchEvent(new Event(action))
  expect(isWidgetOpened.value).toBe(false)
})
