/*
 * Runs a table of sources and options through buildFrameAddress and compares the whole address, so
 * the order of the query counts as well.
 */
import { expect, it } from 'vitest'
import { buildFrameAddress, type FrameAddressOptions } from './frameAddress'

it.each<FrameAddressOptions & { address: string }>([
  { src: '/w/captcha', address: 'https://zarn.example/w/captcha' },
  {
    src: '/w/captcha',
    parameters: [{ theme: '' }, { lang: undefined }, {}],
    address: 'https://zarn.example/w/captcha',
  },
  {
    src: '/w/captcha',
    parameters: [{ theme: 'dark' }, { theme: 'light' }],
    hasAutoHeight: true,
    address: 'https://zarn.example/w/captcha?auto-height=1&theme=light',
  },
  { src: 'https://w.test/?id=5#top', hasFullHeight: true, address: 'https://w.test/?id=5&full-height=1#top' },
  { src: '', hasFullHeight: true, address: '' },
  { src: ' java\nscript:alert(1)', address: '' },
  { src: '/w?', parameters: [{ id: 5 }], address: 'https://zarn.example/w?id=5' },
])('frames $address', ({ address, ...options }) => {
  // The height flag precedes the theme because flags enter the query first; of two themes the
  // later wins, and additions go before the fragment.
  expect(buildFrameAddress(options)).toBe(address)
})
