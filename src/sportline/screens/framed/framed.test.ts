/*
 * Drives the framed-widget composable with message events on the window, and the statistics
 * prefetch against the test backend. A helper runs the composable inside an effect scope of its
 * own and adds the frame afterwards, so stopping the scope plays the page going away. Messages
 * carry the origin and the source that the listener compares, and a case replaces one of the two
 * to play a stranger.
 */
import type { AppRouter } from '@/core/app/stores/router'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { IframeWidget } from '@/core/app/ui-state/frame-widgets'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { useSportlineWidgetsStore } from '@/sportline/data'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { START_LOCATION } from 'vue-router'
import SportradarStatisticsPrefetch from './route/SportradarStatisticsPrefetch'
import { useFramedWidget } from './useFramedWidget'

const host = 'https://widgets.example'

function listen() {
  const scope = effectScope()
  const resize = vi.fn<(height: number) => void>()
  const frameName = IframeWidget.SportradarLiveScore
  const widget = scope.run(() => useFramedWidget({ frameName, initiator: 'Test', src: `${host}/score`, resize }))
  // Only now, as when the frame is made anew.
  const frame = document.body.appendChild(document.createElement('iframe'))
  frame.setAttribute('name', frameName)
  // The getter hands out one and the same object, because the listener compares the sender with
  // the frame's window by identity.
  vi.spyOn(frame, 'contentWindow', 'get').mockReturnValue({} as Window)

  function post(eventName: string, payload?: unknown, sender: MessageEventInit = {}): void {
    const data = { isSendWithPostMessageBus: true, eventName, initiator: 'host', clientId: 'host', payload }
    // The sender's fields are spread last, so a case can replace the origin or the source and
    // leave the other one right.
    window.dispatchEvent(new MessageEvent('message', { data, origin: host, source: frame.contentWindow, ...sender }))
  }
  return { scope, resize, post, isUncovered: () => widget?.internalWidgetLoaded.value, load: widget?.onFrameLoad }
}

describe("the widget's frame", () => {
  afterEach(() => {
    vi.useRealTimers()
    document.body.replaceChildren()
  })

  it('sets the height and uncovers the page, until the page is gone', () => {
    const { scope, resize, post, isUncovered } = listen()
    // Of these five, 600 alone passes: '700' is text, NaN and -1 fail the lower bound, and 20,001
    // is one above the limit. The spare 10 makes it 610.
    for (const height of [600, '700', Number.NaN, -1, 20_001]) post('height-changed', { height })
    post('on-load')
    scope.stop()
    // Stopping the scope has disposed of the bus, so 800 must not show up among the resize calls.
    post('height-changed', { height: 800 })
    expect(resize.mock.calls).toEqual([[610]])
    expect(isUncovered()).toBe(true)
  })

  it.each([
    { who: 'another window', sender: { source: window } },
    { who: 'a foreign page in it', sender: { origin: 'https://other.example' } },
  ])('is not mistaken for $who', ({ sender }) => {
    const { scope, post, isUncovered } = listen()
    post('on-load', undefined, sender)
    scope.stop()
    expect(isUncovered()).toBe(false)
  })

  it('is uncovered 15 seconds after it has loaded, also when the widget stays silent', () => {
    vi.useFakeTimers()
    const { scope, load, isUncovered } = listen()
    load?.()
    vi.advanceTimersByTime(14_999)
    expect(isUncovered()).toBe(false)
    vi.advanceTimersByTime(1)
    scope.stop()
    expect(isUncovered()).toBe(true)
  })
})

describe('the way to the page', () => {
  useBackendInTests()

  it("leads to the not-found page while the widget is switched off, and else waits for the widget's address", async () => {
    const next = vi.fn<() => void>()
    const open = () =>
      new SportradarStatisticsPrefetch().prefetch({} as AppRouter, START_LOCATION, START_LOCATION, next)
    await open()
    expect(next).toHaveBeenLastCalledWith({ name: 'not-found' })

    // Until the site settings are loaded the widget counts as switched off, which is what the
    // first opening relies on.
    await useSiteConfigStore().updateSiteConfigSettings()
    await open()
    expect(next).toHaveBeenLastCalledWith()
    expect(useSportlineWidgetsStore().sportradarStatisticsConfigFinal?.productionUrl).toBeTruthy()
  })
})
