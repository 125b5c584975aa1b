/*
 * Failures are produced by replacing `fetch` or the chunk loader, and the customer is played by
 * `tap`, which presses a control of the first bar and then hides it. The callers under test are
 * API requests, chunk loads and direct calls of `showConnectionError`, which share one question in
 * the store. The tests inside `describe` first report the holder of the bars as mounted; those
 * after it run without it, where a lost connection is refused at once.
 */
import { ApiConnectionError, getApiClient, getBaseRestClient } from '@/api/client'
import { createFakeServer } from '@/api/client/testing/fakeServer'
import { enableDebug, logger } from '@/core/logging'
import { loadChunkWithRetry } from '@/core/app/stores/root'
import { useAuthStore } from '@/core/app/stores/session'
import { standInPhone } from '@/device/testing/standInPhone'
import { flushPromises } from '@vue/test-utils'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { useSnackbarsStore } from '.'

beforeEach(() => void standInPhone())

/** What the component that draws the bars does after a tap. */
async function tap(control: 'accept' | 'cancel') {
  const store = useSnackbarsStore()
  const [bar] = store.snackbars
  // The answer has to come before the hiding: `onHide` of the connection bar rejects its callers,
  // which changes nothing once they are answered but would turn a retry into a cancel if it ran
  // first.
  await bar?.[control]?.action?.()
  await store.hide(bar?.id ?? '')
}

describe('a lost connection', () => {
  // Without a mounted holder `showConnectionError` rejects before it asks, and no bar would
  // appear.
  beforeEach(() => useSnackbarsStore().setHolderMounted(true))

  it('asks once for all requests and pages, and again for as long as they fail', async () => {
    vi.useFakeTimers()
    vi.spyOn(logger, 'error').mockReturnValue()
    const store = useSnackbarsStore()
    let isOnline = false
    const server = createFakeServer()
    // Reads `isOnline` at each call, so a repeated attempt can succeed where the first one failed.
    // `fetch` also reports a lost connection as a `TypeError`.
    const connect = async <Answer>(answer: () => Answer) => {
      if (!isOnline) throw new TypeError('Failed to fetch')
      return answer()
    }
    vi.stubGlobal('fetch', (address: string, init: RequestInit) =>
      connect(() => (init.method === 'POST' ? server.fetch(address, init) : new Response('5'))),
    )

    // Not awaited here, because none of the three can finish before the bar is answered.
    const answers = Promise.all([
      getApiClient().requestGraphql<{ node: { ts: number; data: unknown } }, unknown>(
        'query getThing($options: Thing!) { queries { things { get(input: $options) { ts data } } } }',
        { options: { id: 7 } },
        ({ node }) => node,
      ),
      getBaseRestClient().request({ endpoint: '/time' }),
      loadChunkWithRetry(() => connect(() => ({ default: 'page' }))),
    ])
    // Each round lets a minute pass so that all three have failed and wait, then expects exactly
    // one bar. Accepting it while still offline makes them fail again and raises a new question.
    for (let attempt = 1; attempt <= 2; attempt += 1) {
      await vi.advanceTimersByTimeAsync(60_000)
      expect(store.snackbars).toMatchObject([{ id: 'connection-lost', kind: 'error' }])
      await tap('accept')
    }
    // The second retry has failed as well, so a third bar is up. The connection must be back
    // before it is accepted, as the tap starts the next attempt.
    await vi.advanceTimersByTimeAsync(60_000)
    isOnline = true
    await tap('accept')
    await vi.advanceTimersByTimeAsync(60_000)
    expect(await answers).toMatchObject([{ id: 7 }, 5, 'page'])
    expect(store.snackbars).toEqual([])
  })

  it('asks again also when a request fails before the answered bar has left', async () => {
    const store = useSnackbarsStore()
    const first = store.showConnectionError()
    const answered = store.snackbars[0]!
    await answered.accept?.action()
    await first
    // The first question is already forgotten though its bar is still listed, so this adds a
    // second bar with the same id.
    const second = store.showConnectionError()
    // Finds the answered bar, which stands first, and removes it by identity. Its `onHide` runs
    // too, but belongs to the old answer and leaves the new question open.
    await store.hide(answered.id)
    expect(store.snackbars).toHaveLength(1)
    await tap('accept')
    await second
    expect(store.snackbars).toEqual([])
  })

  it.each([
    { happening: 'the customer closes the bar', happen: () => tap('cancel') },
    { happening: 'somebody hides the bar', happen: () => useSnackbarsStore().hide('connection-lost') },
    { happening: 'the page with the bars goes', happen: () => useSnackbarsStore().setHolderMounted(false) },
  ])('fails for all when $happening', async ({ happen }) => {
    const store = useSnackbarsStore()
    // `allSettled` is attached before anything happens, so the rejections are handled from the
    // start. Both calls wait for one question and therefore get the same reason.
    const waits = Promise.allSettled([store.showConnectionError(), store.showConnectionError()])
    await happen()
    const reason = new Error('Snackbar canceled')
    expect(await waits).toEqual([
      { status: 'rejected', reason },
      { status: 'rejected', reason },
    ])
    expect(store.snackbars).toEqual([])
  })

  it('offers no way out but a retry once that is asked for', async () => {
    const store = useSnackbarsStore()
    // The three calls share one bar. The second takes its `cancel` away by putting a copy in the
    // list, and the third, which would allow closing, does not bring it back.
    const waits = Promise.all([false, true, false].map((isCancelHidden) => store.showConnectionError(isCancelHidden)))
    expect(store.snackbars).toHaveLength(1)
    expect(store.snackbars[0]).not.toHaveProperty('cancel')
    await tap('accept')
    await waits
    expect(store.snackbars).toEqual([])
  })

  it('waits for the customer alone, however good the connection is by then', async () => {
    vi.useFakeTimers()
    const lose = vi.fn<() => Response>(() => {
      throw new TypeError('Failed to fetch')
    })
    vi.stubGlobal('fetch', async (address: string) => (address.endsWith('/lost') ? lose() : new Response('5')))
    const rest = getBaseRestClient()
    const waiting = rest.request({ endpoint: '/lost' })
    await vi.advanceTimersByTimeAsync(60_000)
    // The `online` event, a successful request to the same client and ten more minutes all leave
    // the lost request waiting: `lose` has still been called once.
    window.dispatchEvent(new Event('online'))
    await rest.request({ endpoint: '/time', silent: true })
    await vi.advanceTimersByTimeAsync(600_000)
    expect(lose).toHaveBeenCalledTimes(1)

    // Replaces the throwing implementation, so the attempt that follows the tap gets an answer.
    lose.mockReturnValue(new Response('7'))
    await tap('accept')
    expect(await waiting).toBe(7)
  })

  it('gives up the requests of the customer before at a login, and loads the page that is being opened', async () => {
    vi.spyOn(logger, 'error').mockReturnValue()
    const store = useSnackbarsStore()
    const load = vi.fn<() => Promise<{ default: string }>>().mockRejectedValueOnce(new TypeError('Failed to fetch'))
    const lose = vi.fn<() => Promise<Response>>().mockRejectedValue(new TypeError('Failed to fetch'))
    vi.stubGlobal('fetch', lose)
    const request = getBaseRestClient().request({ endpoint: '/time' })
    // The rejection queued with `mockRejectedValueOnce` is used first. The page therefore fails
    // once and loads at the second attempt.
    const page = loadChunkWithRetry(load.mockResolvedValue({ default: 'page' }))
    // The handler is attached before the login rejects the request, so the rejection does not
    // count as unhandled.
    const answer = request.catch((error: unknown) => error)
    await flushPromises()
    expect(store.snackbars).toHaveLength(1)
    // The store watches the login synchronously and hides the bar, which rejects both callers. The
    // request passes that on as its failure, while the chunk resolver sees that `isLoggedIn` has
    // changed and lets the page load again.
    useAuthStore().setLoggedIn(true)
    expect(await answer).toBeInstanceOf(ApiConnectionError)
    expect(await page).toBe('page')
    expect(lose).toHaveBeenCalledTimes(1)
    expect(store.snackbars).toEqual([])
  })

  it.each([
    { route: '/live?sport=1#top', hash: '#/live?sport=1#top' },
    { route: '', hash: '#/home' },
  ])('starts the application anew at $hash where other domains can take over', async ({ route, hash }) => {
    const { backup } = standInPhone()
    // The backup settings are read first and spread, so that nothing but `isEnabled` changes. With
    // it a retry reloads the application instead of resolving the callers.
    standInPhone({}, { backup: { ...backup!, isEnabled: true } })
    const reload = vi.spyOn(window.location, 'reload').mockReturnValue()
    window.location.hash = '/home'
    const store = useSnackbarsStore()
    store.setConnectionLostRoute(route)
    const wait = Promise.allSettled([store.showConnectionError()])
    await tap('accept')
    // The tap also hides the bar, whose `onHide` would reject with "Snackbar canceled". The reload
    // has rejected first, and a promise keeps its first outcome.
    expect(await wait).toMatchObject([{ reason: new Error('Reload window from snackbar') }])
    expect(reload).toHaveBeenCalledTimes(1)
    // An empty route leaves the hash as it was. A route with its own `#top` is taken over whole
    // behind the leading `#`.
    expect(window.location.hash).toBe(hash)
  })
})

it('fails at once while nothing on the screen could ask', async () => {
  const store = useSnackbarsStore()
  await expect(store.showConnectionError()).rejects.toThrow('No snack bar')
  expect(store.snackbars).toEqual([])
})

it('keeps the last ten lost connections for developers, without what customers typed', async () => {
  const store = useSnackbarsStore()
  const record = () => JSON.parse(localStorage.getItem('ApiConnectionErrors') ?? 'null') as unknown
  // The holder is not mounted, so each call rejects. The record is written before that check.
  const lose = (failure?: Error) => Promise.allSettled([store.showConnectionError(false, failure)])
  await lose()
  expect(record()).toBeNull()

  enableDebug()
  // Valid JSON that is not a list: the record has to start afresh instead of failing.
  localStorage.setItem('ApiConnectionErrors', '{}')
  for (let count = 1; count <= 10; count += 1) {
    await lose(new ApiConnectionError({ message: `no. ${count}`, payload: { password: 'Pass-1234' } }))
  }
  // The eleventh entry, without an error. Ten are kept, so "no. 1" drops out: "no. 2" comes first,
  // "no. 3" to "no. 10" are the eight between, and "Unknown error" is last.
  await lose()
  expect(record()).toHaveLength(10)
  expect(record()).toMatchObject([
    {
      date: expect.stringMatching(/^\d{4}-.*Z$/),
      name: 'ApiConnectionError',
      message: 'no. 2',
      code: 'CONNECTION_ERROR',
    },
    ...Array.from({ length: 8 }, () => ({ silent: false })),
    { name: 'Unknown error' },
  ])
  expect(localStorage.getItem('ApiConnectionErrors')).not.toContain('Pass-1234')
})

it('lists each notice once, until its own hook has run', async () => {
  const store = useSnackbarsStore()
  const onHide = vi.fn<() => Promise<void>>().mockRejectedValue(new Error('offline'))
  const first = store.show({ id: 'bonus', title: 'Bonus', text: '', onHide })
  // The id is already listed, so the bar comes back unchanged and the other title is dropped.
  expect(store.show({ id: 'bonus', title: 'Other', text: '' })).toBe(first)
  const second = store.show({ title: 'Downtime', text: '' })
  expect(store.snackbars).toEqual([first, second])
  await store.hide('unknown')
  const hidden = store.hide('bonus')
  // The bar stays until its `onHide` has settled, so right after the call both are listed. The
  // hook's failure reaches the caller of `hide`, yet the bar is removed.
  expect(store.snackbars).toHaveLength(2)
  await expect(hidden).rejects.toThrow('offline')
  expect(store.snackbars).toEqual([second])
})
