/*
 * Mounts the live clock and the kick-off countdown under a fake clock and reads the text they
 * show, and checks the score columns as plain data. Since the displays work from moments in time,
 * tests either advance the timers, which lets ticks run, or set the system time, which moves the
 * clock without a tick. Counting the timers shows that clocks share one and release it.
 */
import { BetlineTimeDirection, buildMatchProgress, type LiveStatusResponse } from '@/sportline/data'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { h, nextTick, provide, shallowRef } from 'vue'
import { mountOnPage } from '../../testing/mountOnPage'
import KickoffCountdown from './KickoffCountdown.vue'
import LiveProgress from './LiveProgress.vue'
import { getScoreColumns } from './scoreColumns'

const { Direct, Reverse } = BetlineTimeDirection
/**
 * Months count from 0, so this is 15 June, 18:00 local time. It falls on a full second, so whole
 * seconds of advance meet the ticks.
 */
const start = new Date(2030, 5, 15, 18).getTime()

/**
 * `createAt` is the fake time of the call, so a clock built here starts counting from that moment
 * unless `status` says otherwise.
 */
const progressOf = (status: Partial<LiveStatusResponse>, useFullProgress = true) =>
  buildMatchProgress({ stage: '', score: '1:0', createAt: Date.now(), ...status }, { useFullProgress }).matchProgress
const running = (minutes: number, seconds = 0, timeDirection = Direct) => ({
  fullProgress: { time: { minutes, seconds }, timeDirection },
})

// Each test starts again at the same moment with a new set of fake timers.
beforeEach(() => void vi.useFakeTimers({ now: start }))

describe('the time of a live match', () => {
  const countsDown = { fullProgress: { timeDirection: Reverse } }

  // Without a running clock the minute shown is the one being played: 44 played reads 45, and 45+2
  // reads 46 +2. When the clock counts down and the setting allows it, the text gives the minutes
  // left instead, and 0 becomes the last minute.
  it.each([
    { status: { progress: "44'" }, text: '45 JSP_SPORT_EVENT_MINUTE' },
    { status: { progress: "45+2'" }, text: '46 +2 JSP_SPORT_EVENT_MINUTE' },
    { status: { progress: "0'", stage: 'Break' }, text: 'Break' },
    { status: { progress: '40/15', stage: 'Set 2' }, text: '40/15 Set 2' },
    { status: { progress: "12'", ...countsDown }, saysTimeLeft: true, text: 'REVERSED_TIME_LEFT:12' },
    { status: { progress: "0'", ...countsDown }, saysTimeLeft: true, text: 'REVERSED_TIME_LAST_MINUTE' },
    { status: { progress: "12'", ...countsDown }, text: '13 JSP_SPORT_EVENT_MINUTE' },
    { status: running(44), isFull: true, text: '44:00' },
    {
      status: { fullProgress: { ...running(45).fullProgress, additionalTime: { minutes: 1, seconds: 5 } } },
      isFull: true,
      text: '45 +01:05',
    },
  ])('reads "$text"', ({ status, saysTimeLeft = false, isFull = false, text }) => {
    const { texts } = mountOnPage(() => h(LiveProgress, { matchProgress: progressOf(status, isFull) }), {
      // The plain string equals the value of the `GetSportEventsSettings` key, so the component
      // finds it by injection.
      setUp: () => provide('getSportEventsSettings', () => ({ isTimeReversedIndicatorAvailable: saysTimeLeft })),
    })
    expect(texts('main')).toEqual([text])
  })

  it('runs on one timer for all clocks and redraws nothing', async () => {
    // One clock passes a full minute, 44:58 plus 3 seconds being 45:01. The other has 2 seconds
    // left and must stop at 00:00 instead of going below it.
    const clocks = [progressOf(running(44, 58)), progressOf(running(0, 2, Reverse))]
    const { texts, redrawn, page } = mountOnPage(() =>
      clocks.map((matchProgress) => h(LiveProgress, { matchProgress })),
    )
    await vi.advanceTimersByTimeAsync(3000)
    expect(texts('.live-progress')).toEqual(['45:01', '00:00'])
    // The directive writes the text into the element itself, so three ticks must cause no render.
    expect(redrawn).toEqual([])

    const timers = vi.getTimerCount()
    page.unmount()
    // Two clocks were on the page, yet one timer goes: they shared it, and it ends with the last
    // listener.
    expect(vi.getTimerCount()).toBe(timers - 1)
  })

  it('is right at once when drawn late, after the background, and on return to the page', async () => {
    const matchProgress = progressOf(running(10))
    // The time moves on before mounting, so 10:20 can come only from the moment of the reading,
    // not from counted ticks.
    vi.setSystemTime(start + 20_000)
    const { texts, isShown } = mountOnPage(() => h(LiveProgress, { matchProgress }))
    expect(texts('main')).toEqual(['10:20'])

    vi.setSystemTime(start + 300_000)
    // No timer has run since the jump of five minutes. The event alone must bring the clock up to
    // date.
    document.dispatchEvent(new Event('visibilitychange'))
    expect(texts('main')).toEqual(['15:00'])

    const timers = vi.getTimerCount()
    isShown.value = false
    await nextTick()
    // Hiding the page has to end the subscription, or the timer would go on for a clock that
    // nobody sees.
    expect(vi.getTimerCount()).toBe(timers - 1)
    vi.setSystemTime(start + 360_000)
    isShown.value = true
    await nextTick()
    // Six minutes after the reading of 10:00, including the time in which the clock was hidden.
    expect(texts('main')).toEqual(['16:00'])
  })

  it("follows the server's correction, and stops with the match", async () => {
    const progress = shallowRef(progressOf(running(10)))
    const { texts } = mountOnPage(() => h(LiveProgress, { matchProgress: progress.value }))
    // The new reading goes back by 30 seconds and replaces the old start, so one second later the
    // clock reads 09:31 and not 10:01.
    progress.value = progressOf(running(9, 30))
    await vi.advanceTimersByTimeAsync(1000)
    expect(texts('main')).toEqual(['09:31'])

    // A progress without a time leaves only the stage, and the later ticks must not write over it.
    progress.value = progressOf({ stage: 'Break' })
    await vi.advanceTimersByTimeAsync(2000)
    expect(texts('main')).toEqual(['Break'])
  })
})

// Tennis adds the latest set and the current game, volleyball the latest set, soccer the
// penalties. A set at 0:0 still gets its column, while a missing score gets none. With an unknown
// family the total stands alone.
it.each([
  { family: 'tennis', status: { setScores: '6:4;2:3', progress: '40:15' }, columns: ['1:0', '2:3', '40:15'] },
  { family: 'tennis', status: { progress: '40:15' }, columns: ['1:0', '40:15'] },
  { family: 'volleyball', status: { setScores: '25:20;0:0', progress: '4:1' }, columns: ['1:0', '0:0'] },
  { family: 'soccer', status: { setScores: '1:0', penaltyScore: '4:3' }, columns: ['1:0', '4:3'] },
  { family: 'soccer', status: { setScores: '1:0' }, columns: ['1:0'] },
  { family: undefined, status: { setScores: '1:0', penaltyScore: '4:3' }, columns: ['1:0'] },
])('scores of $family: $columns', ({ family, status, columns }) => {
  expect(getScoreColumns(progressOf(status), family).map(({ host, guest }) => `${host}:${guest}`)).toEqual(columns)
})

describe('the kick-off', () => {
  const minute = 60
  const hour = 3600
  // Seconds count from the fake present, and a negative number puts the kick-off in the past.
  const countdown = (seconds: number) => mountOnPage(() => h(KickoffCountdown, { kickoff: start + seconds * 1000 }))

  // 51 hours read as 2 days and 3 hours, and the odd 9 seconds are dropped. Seconds appear only
  // below a minute, and a kick-off that has passed stays at 0.
  it.each([
    { seconds: 51 * hour + 5 * minute + 9, text: 'PLURAL_DAYS_TWO:2 PLURAL_HOURS_TWO:3 5 MINUTES_SHORT.' },
    { seconds: 24 * hour + 30, text: 'PLURAL_DAYS_ONE:1' },
    { seconds: hour, text: 'PLURAL_HOURS_ONE:1 0 MINUTES_SHORT.' },
    { seconds: minute, text: '1 MINUTES_SHORT.' },
    { seconds: 40, text: '40 SECONDS_SHORT.' },
    { seconds: -90, text: '0 SECONDS_SHORT.' },
  ])('in $seconds s reads "$text"', ({ seconds, text }) => {
    expect(countdown(seconds).texts('main')).toEqual([`EVENT_WILL_COME_IN ${text}`])
  })

  it('counts down only while its page is shown', async () => {
    const { texts, isShown, redrawn } = countdown(40)
    await vi.advanceTimersByTimeAsync(2000)
    expect(texts('.kickoff-countdown__value')).toEqual(['38 SECONDS_SHORT.'])

    isShown.value = false
    await nextTick()
    // Empties the record in place, since the helper goes on writing to this same array. The render
    // that hid the page would otherwise count.
    redrawn.length = 0
    await vi.advanceTimersByTimeAsync(10_000)
    expect(redrawn).toEqual([])
    isShown.value = true
    await nextTick()
    // 40 seconds less the 2 shown and the 10 hidden: the countdown catches up when the page
    // returns.
    expect(texts('.kickoff-countdown__value')).toEqual(['28 SECONDS_SHORT.'])
  })

  it('is a date and a time outside lists of coming events', () => {
    expect(mountOnPage(() => h(KickoffCountdown, { kickoff: start, isStatic: true })).texts('main')).toEqual([
      '15.06 18:00',
    ])
  })
})
