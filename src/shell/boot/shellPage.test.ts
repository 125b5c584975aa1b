/*
 * Checks what the page does before the application is there: the classes it starts with, and the
 * script that tells the window around a game where to go.
 */
import { runStartupScript } from '@/device/testing/standInPhone'
import { readFileSync } from 'node:fs'
import { expect, it, vi } from 'vitest'
import { getAppCssClasses } from './getAppCssClasses'

it('gives the root element from the start the classes that the application keeps', () => {
  const page = readFileSync('index.html', 'utf8')
  expect(/class="([^"]*)"/.exec(page)?.[1]?.split(' ')).toEqual(getAppCssClasses())
  expect(getAppCssClasses('LIGHT').at(-1)).toBe('app__theme--light')
})

const page = 'https://a.test/index.html'

// `null` expects a message without a target, `undefined` no message at all. In the address encoded
// as a whole, %252Fhome becomes %2Fhome and then /home, so it takes two decodings.
it.each([
  { case: 'an exit address', address: `${page}#/game-exit?url=%2Fquick-bets&a=1`, url: '/quick-bets' },
  { case: 'one that was encoded as a whole', address: `${page}%23/game-exit?a=1&url=%252Fhome`, url: '/home' },
  { case: 'one without a target', address: `${page}#/game-exit`, url: null },
  { case: 'the mark outside the fragment', address: `${page}?game-exit&url=/x#/home`, url: undefined },
  { case: 'another page', address: `${page}#/home?url=/x`, url: undefined },
  { case: 'a page of its own', address: `${page}#/game-exit?url=/x`, isFramed: false, url: undefined },
])('tells the window around a game where to go, given $case: $url', ({ address, isFramed = true, url }) => {
  const postMessage = vi.fn()
  vi.spyOn(console, 'log').mockReturnValue()
  vi.stubGlobal('location', { href: address })
  // For a page of its own, `top` is the window itself. Both share one spy, so a message sent to
  // either would be noticed.
  vi.stubGlobal('top', isFramed ? { postMessage } : window)
  vi.stubGlobal('postMessage', postMessage)
  runStartupScript('egsExit')
  expect(postMessage.mock.calls).toEqual(url === undefined ? [] : [[{ type: 'game:exit', url }, '*']])
})
