/*
 * Checks the jackpot's animation at two levels: the moments at which RandomIntervals places the
 * steps, and the amount that the mounted component shows. Equal bounds take the chance out of gaps
 * and growth, so exact amounts can be expected. Time moves only when shownAfter advances the faked
 * clock.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { RandomIntervals } from './RandomIntervals'
import VAmountAnimator from './VAmountAnimator.vue'

// With 900 ms the steps run from 900 to 14400 ms, 16 of them, and the starting 0 makes 17 points;
// 14400 / 15000 is 0.96. A gap as long as the cycle, or none at all, leaves only the start.
it.each([
  { gap: 900, points: 17, last: 0.96 },
  { gap: 15_000, points: 1, last: 0 },
  { gap: 0, points: 1, last: 0 },
])('steps every $gap ms give $points points in a cycle', ({ gap, points, last }) => {
  const steps = new RandomIntervals(gap, gap, 15_000)
  expect(steps.intervals).toHaveLength(points)
  expect(steps.query(1)).toBe(last)
})

/** Grows by 10 in a cycle of ten seconds, one step a second. */
function start(amount: number) {
  // The animation takes its start from performance and its progress from the frames' time, so both
  // have to run on the same faked clock.
  vi.useFakeTimers({ toFake: ['requestAnimationFrame', 'cancelAnimationFrame', 'performance'] })
  const wrapper = mount(VAmountAnimator, {
    props: {
      amount,
      duration: 10_000,
      timeRange: { min: 1000, max: 1000 },
      stepRange: { min: 1, max: 1 },
      isInfinite: true,
    },
    slots: { default: '<template #default="{ animatedValue }"><i>{{ animatedValue }}</i></template>' },
  })
  async function shownAfter(ms: number) {
    await vi.advanceTimersByTimeAsync(ms)
    return Number(wrapper.text())
  }
  return { wrapper, shownAfter }
}

it("climbs in steps, falls back with each cycle, and follows the server's amount", async () => {
  const { wrapper, shownAfter } = start(100)
  // 9500 ms is progress 0.95, the last step reached is 0.9, and 100 + 10 * 0.9 is 109.
  expect(await shownAfter(9500)).toBe(109)
  expect(await shownAfter(1000)).toBe(100)
  await wrapper.setProps({ amount: 200 })
  // A higher amount is climbed to from the value shown: half of the way from 100 to 200.
  expect(await shownAfter(5500)).toBe(150)
  await wrapper.setProps({ amount: 50 })
  // A lower amount is taken at once, and the first step adds 1 to 50.
  expect(await shownAfter(1500)).toBe(51)
  wrapper.unmount()
  // No frame may stay requested after the component is gone.
  expect(vi.getTimerCount()).toBe(0)
})

it('rests while it is hidden, and goes on from there to the same target', async () => {
  const { wrapper, shownAfter } = start(100)
  await shownAfter(5500)
  await wrapper.setProps({ isHidden: true })
  expect(await shownAfter(60_000)).toBe(105)
  await wrapper.setProps({ isHidden: false })
  // The rest of the way, from 105 to 110, is spread over a whole new cycle: at step 0.4 that is
  // 107.
  expect(await shownAfter(4500)).toBe(107)
})

it('leaves an amount of 0 alone', async () => {
  expect(await start(0).shownAfter(5000)).toBe(0)
})
