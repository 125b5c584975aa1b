/*
 * Checks that a widget's name is appended to the given base or to the default one.
 */
import { expect, it } from 'vitest'
import { getIframeWidgetPath, IframeWidget } from '.'

it.each([
  { base: undefined, path: 'https://zarn.example/iframe-widgets/captcha' },
  { base: '', path: 'https://zarn.example/iframe-widgets/captcha' },
  { base: 'https://widgets.example/w', path: 'https://widgets.example/w/captcha' },
])('frames the captcha from $path', ({ base, path }) => {
  // An absolute base keeps its own host.
  expect(getIframeWidgetPath(IframeWidget.Captcha, base)).toBe(path)
})
