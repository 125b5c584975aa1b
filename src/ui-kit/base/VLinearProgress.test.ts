/*
 * Checks how a value and its total become the width of the bar, and when the mark for done
 * appears.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import type { ProgressHeight } from '../enums'
import VLinearProgress from './VLinearProgress.vue'

// With a total of 0 the value itself is the percentage. 5 of 2 is held at 100% yet is not done,
// and a tiny bar shows no mark even at 3 of 3.
it.each<{ props: { value: number; of: number; height?: ProgressHeight }; width: string; isDone: boolean }>([
  { props: { value: 1, of: 3 }, width: '33%', isDone: false },
  { props: { value: 3, of: 3 }, width: '100%', isDone: true },
  { props: { value: 3, of: 3, height: 'tiny' }, width: '100%', isDone: false },
  { props: { value: 40, of: 0 }, width: '40%', isDone: false },
  { props: { value: 5, of: 2 }, width: '100%', isDone: false },
  { props: { value: -5, of: 2 }, width: '0%', isDone: false },
])('progress of $props fills $width of the track', ({ props, width, isDone }) => {
  const progress = mount(VLinearProgress, { props })
  expect(progress.get<HTMLElement>('.linear-progress__bar').element.style.width).toBe(width)
  expect(progress.find('.linear-progress__done').exists()).toBe(isDone)
})
