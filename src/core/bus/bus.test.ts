/*
 * Exercises the event bus in its two phases, before and after `initialize`, and then through the
 * Vue subscription helper. Calls made in the first phase are only kept; `initialize` replays them,
 * and from then on each call takes effect at once. Most tests build a bus of their own. The last
 * one has to take the shared bus from `useEventsBus`, because `useEventBusSubscription` registers
 * there.
 */
import { logger } from '@/core/logging'
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { defineComponent, h, KeepAlive, nextTick, ref } from 'vue'
import { AppBusEvent, BusEvent, EventBus, resetEventsBus, useEventBusSubscription, useEventsBus } from '.'

/**
 * The two differ in their payload: all of A's fields are optional, so `emit(A)` may go without
 * one, while B must be given both deltas.
 */
const { LAYOUT_CONTENT_SCROLL_TOP: A, WINDOW_RESIZE: B } = AppBusEvent

afterEach(() => {
  resetEventsBus()
})

it('names events by their keys, for the features all under one roof', () => {
  expect(AppBusEvent.REDIRECT).toBe(BusEvent.REDIRECT)
  // `Object.entries` lists own fields only, so the names that `AppBusEvent` inherits do not show
  // up under it and both classes have to be walked.
  const names = [...Object.entries(BusEvent), ...Object.entries(AppBusEvent)]
  for (const [name, event] of names) expect(String(event)).toBe(name)
})

describe('before it is switched on', () => {
  it('keeps calls back and replays them by kind: on, once, off, emit', () => {
    const bus = new EventBus()
    const [late, twice, once] = [vi.fn(), vi.fn(), vi.fn()]
    bus.emit(A, { smooth: true })
    bus.on(A, late)
    bus.on(A, twice)
    bus.off(A, twice)
    // Registered again after the `off`, and still silent in the end: the replay runs each `on`
    // before the first `off`, whatever the order of the calls was.
    bus.on(A, twice)
    bus.once(A, once)
    bus.emit(A)
    expect(late).not.toHaveBeenCalled()

    bus.initialize()
    // A second start must not replay anything: `late` is still expected to have exactly two calls.
    bus.initialize()
    // `late` hears even the emit that came before its registration. An emit without a payload
    // arrives as an empty object, so handlers can destructure it.
    expect(late.mock.calls).toEqual([[{ smooth: true }], [{}]])
    expect(twice).not.toHaveBeenCalled()
    expect(once).toHaveBeenCalledTimes(1)
  })

  it('goes on after a call that cannot be carried out', () => {
    const errors = vi.spyOn(logger, 'error').mockReturnValue()
    const bus = new EventBus()
    const heard = vi.fn()
    // Nothing is thrown here, unlike on a running bus. The refusal comes up during the replay,
    // where it is logged and the next call goes on.
    bus.off()
    bus.on(A, () => {
      throw new Error('broken screen')
    })
    bus.on(B, heard)
    bus.emit(A)
    bus.emit(B, { deltaX: 1, deltaY: 0 })
    bus.initialize()
    expect(heard).toHaveBeenCalledTimes(1)
    expect(errors.mock.calls).toEqual([
      ['[event-bus], a delayed "off" has failed', new Error('Removing all events is not allowed')],
      ['[event-bus], a delayed "emit" has failed', new Error('broken screen')],
    ])
  })
})

describe('once it is on', () => {
  let bus: EventBus
  beforeEach(() => {
    bus = new EventBus()
    bus.initialize()
  })

  it('delivers at once, in order, under every given event', () => {
    const heard: string[] = []
    bus.on([A, B], () => heard.push('first'))
    bus.on(B, ({ deltaX }) => heard.push(`second ${deltaX}`))
    // B reaches both handlers in the order of registration, A only the first, which gives first,
    // second 3, first.
    bus.emit(B, { deltaX: 3, deltaY: 0 })
    bus.emit(A)
    expect(heard).toEqual(['first', 'second 3', 'first'])
  })

  it('removes one handler wherever it stands, or all of an event, but never all events', () => {
    const [kept, gone] = [vi.fn(), vi.fn()]
    bus.on(A, gone)
    bus.once(A, gone)
    bus.on(A, kept)
    // One `off` has to take away both registrations of `gone`, the lasting one and the one-time
    // one.
    bus.off(A, gone)
    expect(() => bus.off()).toThrow('Removing all events is not allowed')
    // An empty list counts as no event at all and is refused the same way, not passed over in
    // silence.
    expect(() => bus.off([])).toThrow('Removing all events is not allowed')
    bus.emit(A)
    bus.once(A, kept)
    // Without a handler, `off` clears the event, one-time handlers included. The single call of
    // `kept` is therefore the one from the emit before.
    bus.off(A)
    bus.emit(A)
    expect(kept).toHaveBeenCalledTimes(1)
    expect(gone).not.toHaveBeenCalled()
  })

  it('reaches those who were registered when the event was emitted', () => {
    const added = vi.fn()
    const removed = vi.fn()
    bus.once(A, () => {
      bus.on(A, added)
      bus.off(A, removed)
    })
    bus.on(A, removed)
    bus.emit(A)
    expect(added).not.toHaveBeenCalled()
    expect(removed).toHaveBeenCalledTimes(1)
    // The one-time handler is used up, so `added` is not registered a second time and gets one
    // call; `removed` stays at the one it had.
    bus.emit(A)
    expect(added).toHaveBeenCalledTimes(1)
    expect(removed).toHaveBeenCalledTimes(1)
  })

  it('calls a one-time handler once, also when an event leads to the same event', () => {
    const once = vi.fn()
    // A one-time handler must be gone before it runs, or this one would call itself without end.
    // The inner emit also reaches `once` first, and the outer one must then pass it over.
    bus.once(A, () => bus.emit(A))
    bus.once(A, once)
    bus.emit(A)
    expect(once).toHaveBeenCalledTimes(1)
  })

  it('stops at a handler that fails and tells the sender', () => {
    const behind = vi.fn()
    bus.on(A, () => {
      throw new Error('broken')
    })
    bus.on(A, behind)
    // On a running bus the error goes to whoever emitted. Only the replay catches it and writes it
    // to the log.
    expect(() => bus.emit(A)).toThrow('broken')
    expect(behind).not.toHaveBeenCalled()
  })
})

it('emits what the trace cannot write as text', () => {
  localStorage.setItem('DEBUG', '1')
  const lines = vi.spyOn(console, 'log').mockReturnValue()
  const bus = new EventBus()
  bus.initialize()
  const heard = vi.fn()
  const el: Record<string, unknown> = {}
  // An object that contains itself makes `JSON.stringify` throw. Tracing such a payload must not
  // keep the event from its listeners.
  el['parent'] = el
  bus.on(AppBusEvent.QA_SCROLLBAR_SCROLL_TO, heard)
  bus.emit(AppBusEvent.QA_SCROLLBAR_SCROLL_TO, { scrollbar: null, el })
  expect(heard).toHaveBeenCalledWith({ scrollbar: null, el })
  expect(lines.mock.calls.flat().join(' ')).toContain('emitting event "QA_SCROLLBAR_SCROLL_TO" with payload:')
})

it.each([
  { keepWhenDeactivated: false, calls: [2, 3, 5, 6] },
  { keepWhenDeactivated: true, calls: [2, 4, 6, 7] },
])('hears an event once per screen that is shown: $keepWhenDeactivated', async ({ keepWhenDeactivated, calls }) => {
  const bus = useEventsBus()
  bus.initialize()
  // Both screens hand over the same function; one going away must not silence the other.
  const handler = vi.fn()
  const Screen = defineComponent(() => {
    useEventBusSubscription(A, handler, keepWhenDeactivated)
    return () => h('p')
  })
  const shown = ref(true)
  const other = mount(Screen)
  // `KeepAlive` puts the screen aside instead of unmounting it, so the deactivation hooks run and
  // `keepWhenDeactivated` makes a difference.
  const page = mount(() => [h(KeepAlive, null, () => (shown.value ? h(Screen) : null))])

  const counts: number[] = []
  // With false, the emits reach two screens, one, then two: 2, 3, 5. With true, the hidden screen
  // hears as well: 2, 4, 6. After `other` is gone one more call is added, and after `page` is gone
  // none.
  for (const isShown of [true, false, true]) {
    shown.value = isShown
    // The activation hooks run when Vue has rendered the change; an emit before that would meet
    // the old subscriptions.
    await nextTick()
    bus.emit(A)
    counts.push(handler.mock.calls.length)
  }
  other.unmount()
  bus.emit(A)
  page.unmount()
  bus.emit(A)
  expect([...counts, handler.mock.calls.length]).toEqual(calls)
})
