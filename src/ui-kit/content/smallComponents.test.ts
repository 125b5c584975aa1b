/*
 * Mounts three small content components and checks what they draw: a text with slots in its
 * placeholders, a wrapper that animates once its content has been seen, and a captcha notice with
 * two links. The logger, the intersection observer and the phone are replaced, so each case
 * decides what the component meets.
 */
import { mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { resetEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import { standInPhone } from '@/device/testing/standInPhone'
import VAnimationStarter from './markup/VAnimationStarter.vue'
import TextSlotPlaceholder from './TextSlotPlaceholder.vue'
import VReCaptchaBadge from './VReCaptchaBadge.vue'

afterEach(resetEventsBus)

// Only a name directly inside braces is a placeholder, so '{ sum }' and '{}' stay as text. A name
// without a slot stays too and is logged; toString checks that members inherited by every object
// do not pass for slots.
it.each([
  { text: 'Pay {sum} of {sum}, { sum } {}', slots: { sum: '<b>5</b>' }, html: 'Pay <b>5</b> of <b>5</b>, { sum } {}' },
  { text: 'Pay {sum}', slots: {}, html: 'Pay {sum}' },
  { text: 'Pay {sum} {toString}', slots: { name: 'x' }, html: 'Pay {sum} {toString}', missing: ['sum', 'toString'] },
  { text: '', slots: { sum: 'x' }, html: '' },
])('"$text" with $slots reads $html', ({ text, slots, html, missing = [] }) => {
  const log = vi.spyOn(logger, 'sendLog').mockImplementation(() => {})
  const drawn = mount(TextSlotPlaceholder, { props: { text }, slots })
  // Vue leaves comment nodes around fragments and slots, which are no part of the text.
  expect(drawn.element.innerHTML.replace(/<!--.*?-->/g, '')).toBe(html)
  expect(log.mock.calls.map(([, message, , , namespaces]) => [message, namespaces])).toEqual(
    missing.map((name) => [`Slot with name: "{${name}}" not exists`, ['TextSlotPlaceholder']]),
  )
})

// Content counts as seen when part of it is visible or when it already lies above the top edge, as
// with top -10. Once seen it stays animated, whatever is reported later.
it.each([
  { seen: [{ top: -10 }], animated: true },
  { seen: [{ top: 900 }], animated: false },
  { seen: [{ top: 500, ratio: 0.4 }], animated: true },
  // Scrolled back up, out through the bottom: it has been seen.
  { seen: [{ top: 500, ratio: 0.4 }, { top: 900 }], animated: true },
  { seen: [{ top: 1200 }, { top: 900 }], animated: false },
])('content seen at $seen moves: $animated', async ({ seen, animated }) => {
  // The fake observer hands over the component's listener here, so the test can send entries
  // itself.
  let report: (entries: unknown[]) => void = () => {}
  class Observer {
    constructor(listener: typeof report) {
      report = listener
    }
    observe() {}
    disconnect() {}
  }
  // The stub has to be in place before mounting, or the component would not find it.
  vi.stubGlobal('IntersectionObserver', Observer)
  const starter = mount(VAnimationStarter)
  for (const { top, ratio = 0 } of seen as { top: number; ratio?: number }[]) {
    report([{ boundingClientRect: { top, y: top }, isIntersecting: ratio > 0, intersectionRatio: ratio }])
  }
  // Vue applies the class in its next flush, not during the report.
  await nextTick()
  expect(starter.classes('anim-starter--animated')).toBe(animated)
})

// Without an observer nothing would ever report the content, so it has to show at once, with a
// single error logged.
it('shows animated content where it cannot be observed', async () => {
  vi.stubGlobal('IntersectionObserver', undefined)
  const error = vi.spyOn(logger, 'error').mockImplementation(() => {})
  const starter = mount(VAnimationStarter)
  await nextTick()
  expect(starter.classes('anim-starter--animated')).toBe(true)
  expect(error).toHaveBeenCalledOnce()
})

// Only the first {lang} of a template is filled, so '/{lang}/{lang}' becomes '/ru/{lang}'. An
// empty provider is kept, since the default replaces undefined alone, and leaves both links
// without an address.
it.each([
  { given: {}, links: ['https://c.test/privacy?hl=ru', 'https://c.test/terms?hl=ru'] },
  { given: { termsLinkTemplate: '/{lang}/{lang}' }, links: ['https://c.test/privacy?hl=ru', '/ru/{lang}'] },
  { given: {}, provider: '', links: [undefined, undefined] },
])('the captcha notice with $given links to $links', ({ given, provider = 'https://c.test', links }) => {
  standInPhone({}, { captchaProviderUrl: provider })
  const badge = mount(VReCaptchaBadge, { props: { lang: 'ru', ...given } })
  expect(badge.findAll('a').map((link) => link.attributes('href'))).toEqual(links)
})
