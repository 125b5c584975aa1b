/*
 * Tests the CRM inbox at three levels: the reading of a message, the store with its sources
 * stubbed, and the realtime connection with a channel that only records whether it is open. The
 * tests about a change of customer hold back one answer with a `Deferred`, log the next customer
 * in, and let the old answer arrive only then. What is late must leave no trace in the list, the
 * calls or the connection.
 */
import { useAuthStore } from '@/core/app/stores/session'
import { Deferred, noop } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest'
import { effectScope } from 'vue'
import { crmAnswer, crmMessage, logInWith, moment, stubMessageSources } from '../notifications/testing/messageSources'
import { fromCrmMessage } from './crmMessage'
import { useFastTrackStore } from './fastTrack.store'
import { FastTrackRealtimeConnection } from './FastTrackRealtimeConnection'
import type { ChannelOrder } from './OpenChannel'

let sources: ReturnType<typeof stubMessageSources>
beforeEach(() => {
  sources = stubMessageSources()
})

/**
 * Resolves only when the first fetch is over, so a test that holds an answer back must not await
 * it yet.
 */
async function start(token = 'A') {
  logInWith(token)
  const store = useFastTrackStore()
  await store.fetchMessages()
  return store
}

// A first button with a text but no link is dropped, while the second one stays with an empty
// link.
it('reads the date as UTC, and wants a link for the first button only', () => {
  expect(
    fromCrmMessage(crmMessage(1, { CTAButtonText: 'Go', CTAButton2Text: 'Later', DisplayType: '' })),
  ).toMatchObject({
    createdAt: moment,
    isModal: true,
    button: undefined,
    button2: { text: 'Later', link: '' },
  })
})

it('takes an announced message once, and none that is malformed', async () => {
  const store = await start()
  // Of four payloads one is taken: the second repeats the first, the third has a number for its
  // date, and the last is no object. The new message stands before the one that was already there.
  for (const payload of [crmMessage(2), crmMessage(2), { ...crmMessage(3), Date: 5 }, 'text']) sources.announce(payload)
  expect(store.messages?.map(({ MessageId }) => MessageId)).toEqual([2, 1])
})

it('keeps its list through a lost connection', async () => {
  const store = await start()
  // A `TypeError` is how `fetch` reports a network failure, as opposed to an answer with an error
  // status.
  sources.crm.list = () => Promise.reject(new TypeError('Failed to fetch'))
  await store.fetchMessages()
  expect(store.messages).toHaveLength(1)
})

it('sends no token to an address without encryption', async () => {
  sources.crm.configuration = () => ({ fusionUrl: 'http://crm.example', pusherKey: 'key', pusherRegion: 'eu' })
  expect((await start()).messages).toEqual([])
  // The configuration is asked for without a token, and its `http` address ends the matter:
  // neither a login nor a list call follows.
  expect(sources.crmCalls).toEqual([{ call: 'configuration', token: undefined }])
})

it("does not take one customer's late login for the next one's", async () => {
  const late = new Deferred()
  sources.crm.login = async (token) => {
    if (token === 'A') await late.promise
    return crmAnswer({ User: { UserId: 7 }, Authentication: { AuthToken: `login of ${token}` } })
  }
  const first = start('A')
  // The logout has to come while the login of A is under way, so the test first waits for that
  // call.
  await vi.waitFor(() => expect(sources.crmCalls).toContainEqual({ call: 'login', token: 'A' }))
  useAuthStore().setLoggedIn(false)
  const store = await start('B')
  late.resolve()
  await first
  // A second fetch would show it if the late answer had replaced the login of B.
  await store.fetchMessages()
  expect(sources.crmCalls.map(({ token }) => token)).not.toContain('login of A')
  expect(sources.connect.mock.calls).toMatchObject([[{ sessionId: 'B' }]])
})

it('shows the next customer nothing that was under way at the logout', async () => {
  const late = new Deferred()
  // Only the list of A is held back; B gets message 2 at once, so message 1 in the result could
  // only come from A.
  sources.crm.list = async (token) => {
    if (token !== 'login of A') return crmAnswer([crmMessage(2)])
    await late.promise
    return crmAnswer([crmMessage(1)])
  }
  const first = start('A')
  await vi.waitFor(() => expect(sources.crmCalls).toContainEqual({ call: 'list', token: 'login of A' }))
  useAuthStore().setLoggedIn(false)
  const store = await start('B')
  late.resolve()
  await first
  // Not only a late list but also a message announced over the first connection must stay out of
  // the list of B.
  sources.connect.mock.calls[0]?.[0].onNewPusherMessage(crmMessage(3))
  expect(store.messages?.map(({ MessageId }) => MessageId)).toEqual([2])
})

describe('the realtime connection', () => {
  const show = (isVisible: boolean) => useEventsBus().emit(AppBusEvent.WINDOW_VISIBILITY_CHANGED, { isVisible })

  function create() {
    // Puts the real `connect` back, which the common set-up has replaced with a mock.
    sources.connect.mockRestore()
    // Holds the orders of the channels that are open now: opening adds one, and closing takes it
    // out again.
    const open = new Set<ChannelOrder>()
    // The constructor ties its listeners to the current scope. Stopping it after the test removes
    // them from the window and the bus, which the next test shares.
    const scope = effectScope()
    onTestFinished(() => scope.stop())
    const openChannel = (order: ChannelOrder) => {
      open.add(order)
      return () => void open.delete(order)
    }
    const connection = scope.run(() => new FastTrackRealtimeConnection(async () => openChannel))!
    const onReopened = vi.fn<() => void>()
    // Handed out without being awaited, so that a test can step in while the library is still
    // loading.
    const connecting = connection.connect({
      fusionUrl: 'https://crm.example',
      pusherKey: 'key',
      pusherRegion: 'eu',
      brandId: '1',
      brandName: 'zarn',
      sessionId: 'a&b',
      userId: 7,
      onNewPusherMessage: noop,
      onReopened,
    })
    return { connection, connecting, open, onReopened }
  }

  it('rests while the application is hidden, and has the list read when it is back', async () => {
    const { connecting, open, onReopened } = create()
    await connecting
    show(false)
    expect(open.size).toBe(0)
    show(true)
    // The second signal finds the reconnection already begun: `connect` has cleared the silent
    // mark before its first wait, so neither a second channel nor a second `onReopened` follows.
    show(true)
    await vi.waitFor(() => expect(onReopened).toHaveBeenCalledOnce())
    // Exactly one channel is open, and the `&` of the session id is encoded as `%26`, so it cannot
    // split the query.
    expect([...open]).toMatchObject([
      {
        channelName: 'private-zevori-1-7',
        authorisationAddress: 'https://crm.example/external/pusher/zarn?authToken=a%26b',
      },
    ])
    window.dispatchEvent(new Event('beforeunload'))
    expect(open.size).toBe(0)
  })

  it('stays closed after a logout that came before the library', async () => {
    const { connection, connecting, open } = create()
    // Comes before the loader has answered. The waiting connection then finds another period and
    // opens nothing.
    connection.disconnect()
    await connecting
    // The logout has also dropped the options, so hiding and showing the application has nothing
    // to reopen.
    show(false)
    show(true)
    // Gives a reconnection, had one begun, the turn it would need to open its channel.
    await Promise.resolve()
    expect(open.size).toBe(0)
  })
})
