/*
 * Confirms e-mail addresses and joins the document, identity-service and meeting handlers into one
 * area. A confirmation takes two calls: one sends a link with a token, at most once a minute for
 * each customer, and the other trades that token for the mark on the customer's data. The outbox
 * connects the two, so both must name the same purpose.
 */
import type { VerifyEmailRequest } from '@/api'
import { Refusal, type Area, type Call } from '../area.ts'
import { deskRoutes, deskSection } from '../verification/desk.ts'
import { documentQueries, documentRoutes } from '../verification/documents.ts'
import { identityService } from '../verification/identityService.ts'
import { meetings } from '../verification/meetings.ts'
import { caseOf } from '../verification/state.ts'

const purpose = 'E-mail confirmation'
/**
 * In milliseconds, like world.now().
 */
const pauseBetweenLetters = 60_000

export default {
  queries: { ...documentQueries, ...identityService.queries, ...meetings.queries },
  mutations: {
    ...meetings.mutations,

    'customer.resendVerificationEmail': ({ customer, world }: Call) => {
      const state = caseOf(customer)
      // Before the first letter the missing time counts as -Infinity, which makes the pause
      // endless and lets the letter go. After that 59,999 ms is too soon and 60,000 is enough.
      if (world.now() - (state.letterSentAt ?? -Infinity) < pauseBetweenLetters) {
        throw new Refusal('EMAIL_VERIFICATION_SENT_TOO_OFTEN', {
          ru: 'Письмо уже отправлено',
          en: 'The letter has been sent',
        })
      }
      // Noted before the sending, so the pause runs even if the sending throws.
      state.letterSentAt = world.now()
      world.outbox.sendLink(customer, purpose, (token) => `/verify-email/${token}`)
      return { result: 'OK' }
    },
    // The link works for guests too: letters are often opened on another device.
    'customer.verifyEmail': ({ input, world }: Call<VerifyEmailRequest>) => {
      // The customer comes from the token and not from the session, which may belong to nobody.
      const customer = world.outbox.takeToken(purpose, input.token)
      if (!customer)
        throw new Refusal('INVALID_VERIFICATION_TOKEN', { ru: 'Ссылка не действует', en: 'The link is not valid' })
      customer.data['isEmailConfirmed'] = true
      return { result: 'OK' }
    },
  },
  routes: { ...documentRoutes, ...deskRoutes },
  outside: { ...identityService.outside, ...meetings.outside },
  sections: [deskSection],
} satisfies Area
