/*
 * Switches a customer's two-factor protection on and off and hands out reserve keys. Setting up
 * takes two calls: getAuthenticatorUri draws a secret and remembers it as offered, then
 * enableCustomerMode accepts that same secret with a current code from the app. From then on
 * customer.twoFactor holds the secret and the keys, and its being null means that the protection
 * is off. Turning it off or renewing the keys takes a valid code first.
 */
import type { G2SVCodeRequest, G2SVEnableCustomerModeRequest, GetAuthenticatorUriData, QRCodeRequest } from '@/api'
import { keptFor, Refusal, type Area, type Call } from '../area.ts'
import { isTimeBasedCode, secretAlphabet, takeTwoFactorCode, wrongTwoFactorCode } from '../entrance/codes.ts'
import type { Customer } from '../customers.ts'
import type { World } from '../world.ts'

/** The key that a customer was last given to set up the authenticator app. */
export const offeredKey = keptFor((_customer: Customer): { secret?: string } => ({}))

export default {
  queries: {
    'g2sv.getAuthenticatorUri': ({ customer, world }: Call): GetAuthenticatorUriData => {
      const secret = draw(world, secretAlphabet, 16)
      // A second request replaces the first secret, so a picture or link from before can no longer
      // be confirmed.
      offeredKey(customer).secret = secret
      return { secret, authenticatorUri: `otpauth://totp/Zarn:${customer.login}?secret=${secret}&issuer=Zarn` }
    },
    // The phone client never shows the picture, so an empty square of the size asked for does here.
    'g2sv.getQRCode': ({ input: { imageSize } }: Call<QRCodeRequest>) => {
      const picture = `<svg xmlns="http://www.w3.org/2000/svg" width="${imageSize}" height="${imageSize}"/>`
      // The SVG is percent-encoded because its quotes, spaces and angle brackets may not stand raw
      // in a data address.
      return { qrCode: `data:image/svg+xml,${encodeURIComponent(picture)}` }
    },
  },
  mutations: {
    'g2sv.enableCustomerMode': ({ customer, input, world }: Call<G2SVEnableCustomerModeRequest>) => {
      // Tested before the code, so that a set-up in progress elsewhere cannot replace a secret
      // already in use.
      if (customer.twoFactor) {
        throw new Refusal('G2SV_ENABLED', { ru: 'Защита уже включена', en: 'The protection is on already' })
      }
      const { secret, code } = input
      // The secret must be the one last offered, not any that the client names, and the code
      // proves that the app has it. After a failure the offer stands, so the customer can try
      // again.
      if (secret !== offeredKey(customer).secret || !isTimeBasedCode(secret, code, world.now())) {
        throw wrongTwoFactorCode()
      }
      // The offer is used up; after the protection is turned off, a new secret has to be asked
      // for.
      delete offeredKey(customer).secret
      return issueReserveKeys(customer, secret, world)
    },
    'g2sv.disableCustomerMode': ({ customer, input, world }: Call<G2SVCodeRequest>) => {
      if (!takeTwoFactorCode(customer, input.code, world.now())) throw wrongTwoFactorCode()
      customer.twoFactor = null
      return { result: true }
    },
    'g2sv.resetDisposableKeys': ({ customer, input, world }: Call<G2SVCodeRequest>) => {
      // Without protection there is nothing to renew, and the refusal is the same as for a wrong
      // code.
      if (!customer.twoFactor || !takeTwoFactorCode(customer, input.code, world.now())) throw wrongTwoFactorCode()
      return issueReserveKeys(customer, customer.twoFactor.secret, world)
    },
  },
} satisfies Area

function issueReserveKeys(customer: Customer, secret: string, world: World) {
  const reserveKeys = Array.from({ length: 6 }, () => draw(world, '0123456789', 8))
  // This assignment is what turns the protection on. On a renewal it keeps the secret, so the app
  // goes on working, and replaces the whole set of keys.
  customer.twoFactor = { secret, reserveKeys }
  return { disposableKeys: reserveKeys }
}

function draw(world: World, letters: string, length: number): string {
  // Each letter is drawn independently and may repeat. With ten digits, a random 0.37 gives index
  // 3 and so the digit "3".
  return Array.from({ length }, () => letters[Math.floor(world.random() * letters.length)]).join('')
}
