import type { SportElement } from '@/sportline/data'
import { expect, it, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import { useOwnTurn } from './useOwnTurn'

const sport = (total: number) => ({ key: 'soccer', counters: { total } }) as SportElement

it('never lets a long list that waited for its turn replace a later one', async () => {
  vi.useFakeTimers()
  const [first, long, short] = [sport(200), sport(201), sport(3)]
  const element = shallowRef(first)
  const shown = useOwnTurn(() => element.value)

  element.value = long
  await nextTick()
  expect(shown.value).toBe(first)

  element.value = short
  await nextTick()
  vi.runAllTimers()
  expect(shown.value).toBe(short)
})
