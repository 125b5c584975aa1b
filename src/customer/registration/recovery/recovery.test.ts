/*
 * Checks two things the recovery flow relies on: which step the top bar shows for a given
 * progress, and which pages a Base64 link may open. The step cases lay a few values over an
 * all-null progress, and the link cases encode an address before readAppLink decodes it.
 */
import { standInPhone } from '@/device/testing/standInPhone'
import { expect, it } from 'vitest'
import { readAppLink } from './readAppLink'
import { getTopBarStep, type Progress } from './topBarStep'

const phone = { prefix: '7', suffix: '9120000001' }
const email = 'c1@example.test'
const nothing: Progress = {
  currentEmail: null,
  currentPhone: null,
  willVerifiedEmail: null,
  verifiedEmail: null,
  verifiedPhone: null,
}

// A refused link wins over the email a link was sent to, and the empty string counts as no email
// at all.
it.each<[Partial<Progress>, string]>([
  [{ willVerifiedEmail: '', verifiedEmail: false }, 'SELECT_TYPE'],
  [{ currentPhone: phone }, 'CONFIRM_PHONE'],
  [{ verifiedPhone: phone }, 'ENTER_NEW_PASSWORD'],
  [{ willVerifiedEmail: email, verifiedEmail: false, currentEmail: email }, 'INVALID_LINK'],
  [{ willVerifiedEmail: email }, 'EMAIL_INFO'],
  [{ willVerifiedEmail: email, verifiedEmail: email }, 'ENTER_NEW_PASSWORD'],
  [{ currentEmail: email }, 'EMAIL_INFO'],
  [{ currentPhone: phone, verifiedPhone: phone }, 'UNKNOWN'],
])('with %j the top bar is at %s', (progress, step) => {
  expect(getTopBarStep({ ...nothing, ...progress })).toBe(step)
})

function follow(address: string) {
  standInPhone()
  // The address with Cyrillic letters encodes to text holding both "-" and "_", so it exercises
  // the mapping back to the standard alphabet as well as the UTF-8 decoding.
  return readAppLink(Buffer.from(address).toString('base64url'))
}

it.each([
  ['vezadir://rorado/pwdreset/1/почта?a=>>>', '/pwdreset/1/почта?a=>>>'],
  ['vezadir://rorado', '/'],
  ['https://w.test/#/pwdreset/1/a', '/pwdreset/1/a'],
  ['/login', '/login'],
])('follows the link %s', (address, path) => {
  expect(follow(address)).toBe(path)
})

it.each(['https://w.test.evil.example/secret', '//evil.example/secret', 'javascript:secret', '/depositok?secret'])(
  'refuses the link %s without repeating it',
  (address) => {
    // The lookahead fails if "secret" stands anywhere in the message.
    expect(() => follow(address)).toThrow(/^(?!.*secret).*leads where/)
  },
)
