/*
 * Shows in a panel section what customers would have received outside the application: two-factor
 * codes worked out at the moment of viewing, then the messages in the world's outbox. Both kinds
 * become rows of the same shape, the authenticator ones first. The route returns the outbox whole,
 * while the section cuts it to the newest thirty.
 */
import type { Area } from '../area.ts'
import { timeBasedCode } from '../entrance/codes.ts'
import type { SentMessage } from '../outbox.ts'
import type { Row } from '../sections.ts'
import type { World } from '../world.ts'
import { offeredKey } from './twoFactor.ts'

const mostShown = 30

export default {
  routes: {
    'GET /backend/outbox': ({ world }) => world.outbox.all,
  },
  sections: [
    {
      id: 'outbox',
      title: 'Outbox',
      order: 15,
      // The cut comes after the mapping, so messageRow still sees the full length it numbers by;
      // the authenticator rows do not count towards the limit.
      view: ({ world }) => ({
        note: 'What authenticator apps show now, then the codes and letters that would have been sent, newest first.',
        rows: [...authenticatorRows(world), ...world.outbox.all.map(messageRow).slice(0, mostShown)],
      }),
    },
  ],
} satisfies Area

function authenticatorRows({ customers, now }: World): Row[] {
  return customers.all.flatMap((customer) => {
    const { login, twoFactor } = customer
    // A customer still setting up two-factor login has no stored secret yet, so the offered key is
    // used and its code can be entered to finish the setup.
    const secret = twoFactor?.secret ?? offeredKey(customer).secret
    if (!secret) return []
    const title = `Two-factor code of ${login}: ${timeBasedCode(secret, now())}`
    if (!twoFactor) return { id: login, title, lines: ['For the key that is being set up'] }
    return { id: login, title, lines: [`Reserve keys: ${twoFactor.reserveKeys.join(', ') || 'none left'}`] }
  })
}

/**
 * Numbers count from the oldest: of 50 messages the newest is "message 50" and the last "message
 * 1". A row thus keeps its id when newer messages arrive in front of it.
 */
function messageRow({ at, to, way, purpose, code, link }: SentMessage, index: number, all: SentMessage[]): Row {
  return {
    id: `message ${all.length - index}`,
    title: code ? `${purpose}: ${code}` : purpose,
    lines: [`${new Date(at).toLocaleTimeString('en-GB')}, ${way} to ${to}`],
    controls: link ? [{ label: 'Follow the link', opensApp: link }] : [],
  }
}
