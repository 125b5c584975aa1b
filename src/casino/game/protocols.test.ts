/*
 * Exercises what a framed game may be and may ask for: the rights its address earns, the places it
 * may lead to, and its messages about height and scrolling. The inputs are deliberately odd, since
 * they stand for whatever a game might send. The scroll tests share `startScrolling`, which wires
 * the protocol to a bare element and collects its replies.
 */
import { expect, it, vi } from 'vitest'
import { shallowRef } from 'vue'
import { readGameWish } from './actionProtocol'
import { getFramePolicy } from './gameFrame'
import { useScrollProtocol } from './useScrollProtocol'

it.each([
  ['https://games.test/darts', 'its own origin'],
  ['http://127.0.0.1:9000/darts', 'its own origin'],
  ['/iframe-widgets/egsGame', 'no origin'],
  ['https://zarn.test:443/darts', 'no origin'],
  ['http://games.test/darts', 'no frame'],
  ['javascript:alert(1)', 'no frame'],
  ['data:text/html,game', 'no frame'],
  ['blob:https://zarn.test/1', 'no frame'],
  ['', 'no frame'],
])('a game at "%s" gets %s', (address, expected) => {
  const sandbox = getFramePolicy(address, 'https://zarn.test/')?.sandbox
  const origin = sandbox?.includes('allow-same-origin') ? 'its own origin' : 'no origin'
  expect(sandbox ? origin : 'no frame').toBe(expected)
  expect(sandbox ?? '').not.toContain('top-navigation')
})

// An empty `value` falls through to `payload`, but a filled one wins over it. An object is no game
// id, and the address sent with "game.location" has no effect.
it.each([
  [{ action: 'game.location', value: '/deposits' }, { to: 'lobby' }],
  [{ action: 'game.navigate', value: '', payload: 'lobby' }, { to: 'lobby' }],
  [
    { action: 'game.navigate', value: 'nard', payload: 'lobby' },
    { to: 'game', gameId: 'nard' },
  ],
  [{ action: 'game.navigate', value: { id: 'nard' } }, undefined],
  [{ action: 'game.deposit', value: 'nard' }, undefined],
  [null, undefined],
])('%j is the wish %j', (message, wish) => {
  expect(readGameWish(message)).toEqual(wish)
})

function startScrolling() {
  const container = document.createElement('div')
  // The spy records the calls and still passes them on to the element.
  const scrollTo = vi.spyOn(container, 'scrollTo')
  const sent: string[] = []
  const protocol = useScrollProtocol(shallowRef(container), (message) => sent.push(message))
  // `JSON.stringify` drops an undefined payload, so such a message carries its type alone.
  const say = (type: string, payload?: unknown) => protocol.receive(JSON.stringify({ type, payload }))
  return { ...protocol, say, sent, scrollTo }
}

// Heights are held between 0 and 20000. A string that is no finite number gives 0, so "Infinity"
// does not reach the upper limit.
it.each([
  [{ height: 900 }, 900],
  [{ height: 1e9 }, 20_000],
  [{ height: -1 }, 0],
  [{ height: '1px; position: fixed' }, 0],
  [{ height: 'Infinity' }, 0],
  [undefined, 0],
])('"newHeight" with %j makes the frame at least %d high', (payload, height) => {
  const { say, minHeight } = startScrolling()
  say('newHeight', payload)
  expect(minHeight.value).toBe(height)
})

it('scrolls, and reports scrolling only while the game has asked for it', () => {
  const { say, receive, reportScroll, sent, scrollTo } = startScrolling()
  receive('{no json')
  say('scrollTo', { scrollTo: 'far' })
  say('iframeTop', { topOffset: 20 })
  say('scrollTo', { scrollTo: '300' })
  // The broken JSON and the target "far" must neither throw nor scroll, while the numeric string
  // "300" counts as a number.
  expect(scrollTo.mock.calls).toEqual([[{ top: 20 }], [{ top: 300 }]])

  // Scrolling is reported after each of the three messages, yet only the report between
  // subscribing and unsubscribing may be sent.
  for (const type of ['getViewPort', 'subscribeScroll', 'unsubscribeScroll']) {
    say(type)
    reportScroll()
  }
  // Whole strings are compared, so the order of the fields counts too. The element is in no
  // document and has no size, hence the zeros.
  expect(sent).toEqual([
    '{"type":"getViewPort","payload":{"width":0,"height":0,"iFrameTopOffset":0,"scrollY":300}}',
    '{"type":"onScroll","payload":{"height":0,"scrollY":300,"iFrameTopOffset":0}}',
  ])
})
