/*
 * Checks the wording of a time left as a plain function, then the component's ticks, end and
 * timers. The clock is faked and set to `now` before each test, so every expiration date is an
 * exact distance from it.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { PluralForm } from '@/core/utils/text'
import { countdownText } from './countdownText'
import VCountdown from './VCountdown.vue'

const now = new Date('2026-03-01T12:00:00Z').getTime()
const [second, minute, hour, day] = [1000, 60_000, 3_600_000, 86_400_000]

beforeEach(() => {
  vi.useFakeTimers({ now })
})

const names: Record<string, [string, string, string]> = {
  DUV2_PLURAL_DAYS: ['день', 'дня', 'дней'],
  DUV2_PLURAL_HOURS: ['час', 'часа', 'часов'],
  DUV2_PLURAL_MINUTES: ['минуту', 'минуты', 'минут'],
}
const short: Record<string, string> = {
  DUV2_DAYS_EXTRA_SHORT: 'д',
  DUV2_HOURS_EXTRA_SHORT: 'ч',
  DUV2_MINUTES_EXTRA_SHORT: 'м',
  DUV2_SECONDS_SHORT: 'сек',
}
/**
 * A key without a short name comes back unchanged, so a wrong key would show in the text.
 */
const texts = {
  $t: (key: string) => short[key] ?? key,
  getPluralText: (key: string, count: number) => `${count} ${PluralForm.plural(names[key]!, count, 'ru_RU')}`,
}

// 9.9 seconds are cut to 9, not rounded. Without a part for days, two days and an hour become 2 *
// 24 + 1 = 49 hours, and the 30 seconds are dropped.
it.each([
  {
    left: 2 * day + hour + 5 * minute + 9.9 * second,
    type: 'day-hours-minutes-seconds',
    text: '2 дня 1 час 5 минут 9 сек.',
  },
  { left: hour, type: 'day-hours-minutes-seconds', text: '1 час 0 минут 0 сек.' },
  { left: 2 * day + hour + 30 * second, type: 'hours-minutes', text: '49 часов 0 минут' },
  { left: 2 * day, type: 'day-hours-minutes-seconds', isShortNames: true, text: '2 д. 0 ч. 0 м. 0 сек.' },
] as const)('$left ms read "$text"', ({ left, type, text, ...names }) => {
  // This `names` is the rest of the row, not the table above; spread after the default, it can
  // turn short names on.
  expect(countdownText(left, { countdownType: type, isShortNames: false, ...names, ...texts })).toBe(text)
})

it('ticks every second, ends once, and leaves no timer behind', async () => {
  const countdown = mount(VCountdown, { props: { expirationDate: now + 2 * second, title: 'Осталось:' } })
  // Counted while the countdown runs, so the later checks compare with this number and not with
  // zero.
  const timers = vi.getTimerCount()
  vi.advanceTimersByTime(2 * second)
  const changes = countdown.emitted('countdown-change') as string[][]
  // Two seconds give three changes, so one more than the seconds that passed.
  expect(changes).toHaveLength(3)
  expect(changes[0]?.[0]).toMatch(/^Осталось: /)
  expect(countdown.emitted('countdown-end')).toHaveLength(1)
  expect(vi.getTimerCount()).toBe(timers - 1)

  // A new date starts a finished countdown again.
  await countdown.setProps({ expirationDate: now + hour })
  expect(vi.getTimerCount()).toBe(timers)
  countdown.unmount()
  expect(vi.getTimerCount()).toBe(timers - 1)
})

it('ends at once when the moment has passed', () => {
  const countdown = mount(VCountdown, { props: { expirationDate: now - 1 } })
  expect(countdown.emitted('countdown-end')).toHaveLength(1)
})
