/*
 * Mounts the captcha notice for each row, after the provider's address has been set on the phone,
 * and compares its link addresses in document order.
 */
import { mount } from '@vue/test-utils'
import { afterEach, expect, it } from 'vitest'
import { resetEventsBus } from '@/core/bus'
import { standInPhone } from '@/device/testing/standInPhone'
import VReCaptchaBadge from './VReCaptchaBadge.vue'

afterEach(resetEventsBus)

// Only the first "{lang}" of the terms template is filled in, and an empty provider leaves both
// links without an address.
it.each([
  { given: {}, links: ['https://c.test/privacy?hl=ru', 'https://c.test/terms?hl=ru'] },
  { given: { termsLinkTemplate: '/{lang}/{lang}' }, links: ['https://c.test/privacy?hl=ru', '/ru/{lang}'] },
  { given: {}, provider: '', links: [undefined, undefined] },
])('the captcha notice with $given links to $links', ({ given, provider = 'https://c.test', links }) => {
  standInPhone({}, { captchaProviderUrl: provider })
  const badge = mount(VReCaptchaBadge, { props: { lang: 'ru', ...given } })
  expect(badge.findAll('a').map((link) => link.attributes('href'))).toEqual(links)
})
