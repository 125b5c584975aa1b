/*
 * Checks how a framed page and its host component talk: whose messages count, when a new address
 * makes a new frame and when the frame becomes visible. No page is loaded; contentWindow returns a
 * mock, and receive dispatches the messages that a page would send. A message counts only if both
 * its source window and its origin fit the frame. Tests about waiting use fake timers, so the
 * exact millisecond of a change can be checked.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import VIframe from './VIframe.vue'

const page = { postMessage: vi.fn() }
const stranger = {}

beforeEach(() => {
  page.postMessage.mockReset()
  // Every iframe now claims this mock as its window, so a message whose source is page passes as
  // one from the frame.
  vi.spyOn(HTMLIFrameElement.prototype, 'contentWindow', 'get').mockReturnValue(page as unknown as Window)
  // The page itself is not needed, and there is none to load.
  vi.spyOn(HTMLIFrameElement.prototype, 'src', 'set').mockReturnValue()
})

const address = 'https://widgets.test/score'
/**
 * Sends one message to the window. By default it comes from the frame's own window and origin; a
 * case overrides just the part that it wants to be wrong.
 */
function receive(
  eventName: string,
  payload?: object,
  { source = page, origin = 'https://widgets.test' }: { source?: object; origin?: string } = {},
) {
  const data = { isSendWithPostMessageBus: true, eventName, initiator: 'page', clientId: 'other', payload }
  window.dispatchEvent(Object.assign(new MessageEvent('message', { data, origin }), { source }))
}
const resize = (height: number, from?: object) => receive('iframe-document-resize', { height }, from)

/**
 * Mounts a frame, lets the messages arrive and reads the height one tick later. The messages must
 * come after the mount, since nobody listens earlier.
 */
async function heightAfter(tell: () => void, props: object = {}) {
  const frame = mount(VIframe, { props: { src: address, autoHeight: true, ...props } })
  tell()
  await nextTick()
  return frame.get('iframe').attributes('height')
}

// A height counts only after the page has said that it is ready. A height sent too early is
// dropped and not kept for later, so it stays '0'.
it.each<{ told: string; tell: () => void; props?: object; height: string }>([
  { told: 'after the page was ready', tell: () => (receive('iframe-application-ready'), resize(420)), height: '420' },
  { told: 'before that', tell: () => (resize(420), receive('iframe-application-ready')), height: '0' },
  {
    told: 'to a frame with a height of its own',
    tell: () => (receive('iframe-application-ready'), resize(420)),
    props: { autoHeight: false },
    height: '0',
  },
  {
    told: 'by another window',
    tell: () => (receive('iframe-application-ready'), resize(420, { source: stranger })),
    height: '0',
  },
  {
    told: 'by another port of the same host',
    // An origin includes the port, so 8443 makes this a stranger although the host is the same.
    tell: () => (receive('iframe-application-ready'), resize(420, { origin: 'https://widgets.test:8443' })),
    height: '0',
  },
  {
    told: 'by a page that has no origin',
    // A sandbox without allow-same-origin gives the page an opaque origin, which messages carry as
    // the text 'null'. It is accepted here because the frame has such a sandbox.
    tell: () => (receive('iframe-application-ready', {}, { origin: 'null' }), resize(420, { origin: 'null' })),
    props: { sandbox: 'allow-scripts' },
    height: '420',
  },
])('takes a height of 420 px, told $told, for $height px', async ({ tell, props, height }) => {
  expect(await heightAfter(tell, props)).toBe(height)
})

it('makes one new frame for a burst of new addresses, and listens to that', async () => {
  vi.useFakeTimers()
  const frame = mount(VIframe, { props: { src: address } })
  const first = frame.get('iframe').element
  await frame.setProps({ src: 'https://widgets.test/one' })
  vi.advanceTimersByTime(15)
  await frame.setProps({ src: 'https://streams.test/two' })
  vi.advanceTimersByTime(15)
  // 30 ms have passed since the first new address but only 15 since the second, so the frame is
  // still the old one: each change restarts the wait. Another 5 ms complete the 20 and bring the
  // new frame.
  expect(frame.get('iframe').element).toBe(first)
  await vi.advanceTimersByTimeAsync(5)
  expect(frame.get('iframe').element).not.toBe(first)

  // The default origin is that of the replaced address, so this message is ignored; the next one
  // comes from the current origin and is passed on.
  receive('iframe-application-ready')
  expect(frame.emitted('iframe-application-ready')).toBeUndefined()
  receive('iframe-application-ready', {}, { origin: 'https://streams.test' })
  expect(frame.emitted('iframe-application-ready')).toHaveLength(1)

  // The method is taken off the instance first, so it has to work without its this. It addresses
  // the origin of the current page only.
  const { postMessage: say } = frame.vm
  say('hello')
  expect(page.postMessage).toHaveBeenCalledWith('hello', 'https://streams.test')
})

it('stays out of sight until its page has loaded', async () => {
  const frame = mount(VIframe, { props: { showLoader: true } })
  const isHidden = () => frame.get('iframe').classes('v-iframe__iframe--hidden')
  // The empty page.
  await frame.get('iframe').trigger('load')
  // A load without an address is no real load: the frame stays hidden and nothing is emitted.
  expect([isHidden(), frame.emitted('load')]).toEqual([true, undefined])
  vi.useFakeTimers()
  await frame.setProps({ src: address })
  // Passes the 20 ms wait for a changed address, so that the load below fires on the new frame.
  await vi.advanceTimersByTimeAsync(20)
  await frame.get('iframe').trigger('load')
  expect([isHidden(), frame.emitted('load')?.length, frame.emitted('window-iframe-load')?.length]).toEqual([
    false,
    1,
    1,
  ])
})

it('shows a page of which a part never comes after the longest wait', async () => {
  vi.useFakeTimers()
  const frame = mount(VIframe, { props: { src: address, longestWait: 10_000 } })
  // 9,900 ms is just short of the longest wait, and the next 100 complete the 10,000. The frame
  // then appears and emits load although no load event was triggered.
  await vi.advanceTimersByTimeAsync(9_900)
  expect(frame.get('iframe').classes()).toContain('v-iframe__iframe--hidden')
  await vi.advanceTimersByTimeAsync(100)
  expect(frame.get('iframe').classes()).not.toContain('v-iframe__iframe--hidden')
  expect(frame.emitted('load')).toHaveLength(1)
})
