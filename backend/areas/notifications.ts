/*
 * Fills and serves a customer's inbox. Two exported senders create operator messages and notices
 * and put them at the front of the customer's lists; the queries read those lists, and the
 * mutations flag or remove entries by id. Both senders draw ids from one counter kept for the
 * world. A notice is also pushed to the customer at once, while an operator message waits to be
 * asked for.
 */
import type { FrontNotificationsRequest } from '@/api'
import { keptFor, type Area, type Call } from '../area.ts'
import { countUnread, type Customer } from '../customers.ts'
import type { Notice, OperatorMessage } from '../inbox.ts'
import type { World } from '../world.ts'

type Flag = 'isDelivered' | 'isRead' | 'isClicked'

const done = { result: 'OK' }

/** Ids are never used twice: a client keeps a deleted one out of its lists. */
const ids = keptFor((_world: World) => ({ last: 1000 }))

/** The customer's client learns of it with its next count of unread messages. */
export function sendOperatorMessage(
  world: World,
  customer: Customer,
  content: { title: string; message: string },
): OperatorMessage {
  // The content is spread first, so the generated fields win over fields of the same name. The
  // counter starts at 1000 and is raised before use: the first message gets 1001, and a notice
  // sent after it "notice-1002".
  const message = { ...content, id: ++ids(world).last, timestampCreation: world.now(), status: 0 }
  customer.inbox.messages.unshift(message)
  return message
}

export function sendNotice(
  world: World,
  customer: Customer,
  content: { type: string } & Record<string, unknown>,
): Notice {
  const notice = {
    ...content,
    id: `notice-${++ids(world).last}`,
    timestamp: new Date(world.now()).toISOString(),
    isDelivered: false,
    isRead: false,
    isClicked: false,
  }
  customer.inbox.notices.unshift(notice)
  // The push comes after the unshift, so a client that refetches on hearing it finds the notice in
  // the list.
  world.push(customer, { onFrontNotification: notice })
  return notice
}

export default {
  queries: {
    'frontNotifications.getNotifications': ({ customer, input, say }: Call<FrontNotificationsRequest>) => {
      const { unread, limit, offset } = input
      const wantedTypes = new Set<string>(input.types)
      // Read notices drop out only when unread ones alone are asked for. An empty list of types
      // matches nothing.
      const wanted = customer.inbox.notices.filter(({ isRead, type }) => !(unread && isRead) && wantedTypes.has(type))
      const end = offset + limit
      // With 25 wanted, limit 10 and offset 10, end is 20 and next is { limit: 10, offset: 20 };
      // the page after that ends at 30, so next is null.
      return { items: say(wanted.slice(offset, end)), next: end < wanted.length ? { limit, offset: end } : null }
    },
    'customer.listOperatorMessages': ({ customer, say }: Call) => ({
      allOperatorMessages: say(customer.inbox.messages),
    }),
    'customer.countUnreadMessages': ({ customer }: Call) => ({ unreadMessagesCount: countUnread(customer) }),
  },

  mutations: {
    'frontNotifications.markAsDelivered': mark('isDelivered'),
    'frontNotifications.markAsRead': mark('isRead'),
    'frontNotifications.markAsClicked': mark('isClicked'),
    'frontNotifications.delete': ({ customer: { inbox }, input }: Call<{ id: string }>) => {
      // An unknown id leaves the list as it was and is still answered with OK, so a repeated
      // delete does no harm.
      inbox.notices = inbox.notices.filter(({ id }) => id !== input.id)
      return done
    },
    'customer.updateMessageStatus': ({ customer, input }: Call<{ messageId: string }>) => {
      // The id comes as a string here but is stored as a number. Text that is not a number becomes
      // NaN, which equals no id.
      const message = customer.inbox.messages.find(({ id }) => id === Number(input.messageId))
      if (message) message.status = 1
      return done
    },
    'customer.messages.deleteMessage': ({ customer: { inbox }, input }: Call<{ messageId: number }>) => {
      inbox.messages = inbox.messages.filter(({ id }) => id !== input.messageId)
      return done
    },
  },
} satisfies Area

/**
 * Builds the handler for one flag. The flags are independent: setting isClicked leaves isRead as
 * it was.
 */
function mark(flag: Flag) {
  return ({ customer, input }: Call<{ id: string }>) => {
    const notice = customer.inbox.notices.find(({ id }) => id === input.id)
    if (notice) notice[flag] = true
    return done
  }
}
