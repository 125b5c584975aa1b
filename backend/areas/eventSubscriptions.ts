/*
 * Keeps a set of followed event ids per customer and lists the live events whose league has a
 * stream. Both mutations edit the same set that the first query copies into an array, so a change
 * shows in the next answer. The stream list depends on the line alone and is the same for whoever
 * asks.
 */
import type {
  BetLineChangeSubscribeRequest,
  BetLineChangeUnsubscribeRequest,
  GetCustomerMatchStreamEventsData,
  GetSubscribedEventsData,
} from '@/api'
import { keptFor, type Area, type Call } from '../area.ts'
import type { Customer } from '../customers.ts'

/**
 * Being a set, it holds an id once however often the customer subscribes, and removing an id that
 * is not there changes nothing.
 */
const subscriptionsOf = keptFor((_customer: Customer) => new Set<number>())

/** The ways to follow one event: push notices about its changes, and its stream. */
export default {
  queries: {
    'betLine.change.getSubscribedEvents': ({ customer }: Call): GetSubscribedEventsData => ({
      eventIds: [...subscriptionsOf(customer)],
    }),
    // Guests see which events have a stream too.
    'matchStream.getCustomerEvents': ({ world }: Call): GetCustomerMatchStreamEventsData => ({
      customerStreams: world.line.liveEvents.filter(({ league }) => league.stream).map(({ id }) => id),
      result: 'OK',
    }),
  },

  mutations: {
    'betLine.change.eventSubscribe': ({ customer, input }: Call<BetLineChangeSubscribeRequest>) => {
      subscriptionsOf(customer).add(input.eventId)
      return { result: 'OK' }
    },
    'betLine.change.eventUnsubscribe': ({ customer, input }: Call<BetLineChangeUnsubscribeRequest>) => {
      subscriptionsOf(customer).delete(input.eventId)
      return { result: 'OK' }
    },
  },
} satisfies Area
