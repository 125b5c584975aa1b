/*
 * Reads and changes the favourite events and leagues of a customer. The handlers work directly on
 * the sets that the line's favourites module hands out, so adding to or deleting from such a set
 * is the whole update. Events are limited in number and leagues are not.
 */
import type {
  ChangeCustomerMatchesRequest,
  ChangeCustomerMatchRequest,
  GetCustomerLeaguesData,
  GetCustomerMatchesData,
  ToggleLeagueRequest,
} from '@/api'
import { Refusal, type Area, type Call } from '../area.ts'
import { favouriteEventsOf, favouriteLeaguesOf } from '../line/favourites.ts'

/**
 * Inclusive: exactly 50 are allowed.
 */
const mostEvents = 50

export default {
  queries: {
    'customer.matches.listMatchesIds': ({ customer, world }: Call): GetCustomerMatchesData => ({
      ids: [...favouriteEventsOf(customer, world.line)],
    }),
    'customer.leagues.getLeagues': ({ customer }: Call): GetCustomerLeaguesData => ({
      myLeagues: { leagues: [...favouriteLeaguesOf(customer)].map((id) => ({ leaguesId: String(id) })) },
      result: 'OK',
    }),
  },

  mutations: {
    'customer.matches.addMatches': ({ customer, input, world }: Call<ChangeCustomerMatchesRequest>) => {
      const ids = favouriteEventsOf(customer, world.line)
      // A guest's marks may be older than their events.
      const added = input.eventIds.filter((id) => world.line.find(id)?.isMissing === false)
      // The union is counted before anything is added, so a request over the limit adds nothing at
      // all. Ids already held do not count twice: with 49 held, one old and one new id make 50 and
      // pass, while two new ones make 51 and are refused.
      if (new Set([...ids, ...added]).size > mostEvents) {
        throw new Refusal('LIMIT_EXCEEDED', {
          ru: `В избранном может быть не больше ${mostEvents} событий`,
          en: `You can have ${mostEvents} favourite events at most`,
        })
      }
      for (const id of added) ids.add(id)
      return { count: ids.size }
    },

    'customer.matches.removeMatch': ({ customer, input, world }: Call<ChangeCustomerMatchRequest>) => {
      const ids = favouriteEventsOf(customer, world.line)
      ids.delete(input.eventId)
      return { count: ids.size }
    },

    'customer.leagues.toggleLeague': ({ customer, input, world }: Call<ToggleLeagueRequest>) => {
      const ids = favouriteLeaguesOf(customer)
      // The key joins the ids of sport and league, so league 25 of sport 1 is "1_25"; only the
      // league's own id is stored.
      const league = world.line.leagues.find(({ id, sport }) => `${sport.id}_${id}` === input.leagueKey)
      if (!league) throw new Refusal('MISSING', { ru: 'Лига не найдена', en: 'No such league' })
      // `delete` answers true when the id was there, so a marked league is unmarked and any other
      // is added.
      if (!ids.delete(league.id)) ids.add(league.id)
      return { result: 'OK' }
    },
  },
} satisfies Area
