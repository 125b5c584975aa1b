import type { IncomingHttpHeaders } from 'node:http'
import type { Call } from '../area.ts'
import type { Session } from '../sessions.ts'
import { firstDepositOf, inviterFor } from './friends.ts'
import { findCode, isPartner, partnerOf, toSeconds } from './partners.ts'

/** The headers of the root settings say by whose link the visitor came. Codes and logins need no decoding. */
export function noteLinkFollowed(session: Session, { 'x-reftag': invitation, 'x-wm': partner }: IncomingHttpHeaders) {
  if (typeof invitation === 'string') session.cameBy = { ...session.cameBy, invitation }
  if (typeof partner === 'string') session.cameBy = { ...session.cameBy, partner }
}

/** For the customer who has just registered. A bonus code wins over a partner's link. */
export function creditRegistration({ world, session, customer }: Call, typedCode: unknown): void {
  const { invitation, partner: linkLogin = '' } = session.cameBy ?? {}
  session.cameBy = undefined
  customer.invitedBy = inviterFor(world, invitation)?.login ?? null

  const byCode = typeof typedCode === 'string' ? findCode(world, typedCode.trim()) : undefined
  const linkOwner = world.customers.find(linkLogin)
  const partner = byCode?.partner ?? (linkOwner && isPartner(linkOwner) ? partnerOf(world, linkOwner) : undefined)
  partner?.registrations.unshift({
    login: customer.login,
    bonusCode: byCode?.code ?? null,
    createdAt: toSeconds(world.now()),
    hasDeposited: () => firstDepositOf(customer) > 0,
  })
}
