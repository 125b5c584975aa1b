/*
 * Turns the raw server records in a builder's options into the route parameters of a sport,
 * region, league or event page. The abstract base keeps the options and works out the sport's URL
 * name, and each subclass adds the ids and URL names of the levels that its own route needs.
 * Building only reads the options and gives a new object on each call, so the order of calls does
 * not matter.
 */
import type { SportResponse } from '../wire/types'
import type { BuildSportOptions, LeagueContext, RegionContext, SportContext, SportEventContext } from './options'
import type {
  LeagueNavigationParameters,
  RegionNavigationParameters,
  SportEventNavigationParameters,
  SportNavigationParameters,
} from './types'

/** What a sport is called in URLs: the name that the site configuration gives it, or else its family. */
export function resolveSportUrlName(sport: SportResponse, mapping: BuildSportOptions['sportFamilyMapping']): string {
  // `||` rather than `??`, so an empty configured name also falls back to the family. Lower case
  // applies to both sources: with `{ 1: 'Football' }` sport 1 becomes "football", and without a
  // mapping the family "Soccer" becomes "soccer".
  return (mapping?.[sport.id] || sport.family).toLowerCase()
}

/** Builds the route parameters of the page of a sport, region, league or event. */
export abstract class NavigationParametersBuilder<Options extends SportContext, Parameters> {
  constructor(protected readonly options: Options) {}

  abstract build(): Parameters

  protected get sportFamily(): string {
    return resolveSportUrlName(this.options.sportResponse, this.options.sportFamilyMapping)
  }
}

export class SportNavigationParametersBuilder extends NavigationParametersBuilder<
  SportContext,
  SportNavigationParameters
> {
  build(): SportNavigationParameters {
    return { urlName: this.sportFamily }
  }
}

export class RegionNavigationParametersBuilder extends NavigationParametersBuilder<
  RegionContext,
  RegionNavigationParameters
> {
  build(): RegionNavigationParameters {
    const { id, url } = this.options.regionResponse
    // The id becomes a string because these parameters are typed as strings. The region's `url`
    // goes in exactly as received; only the sport's name is put in lower case.
    return { id: String(id), urlName: url, sportFamily: this.sportFamily }
  }
}

export class LeagueNavigationParametersBuilder extends NavigationParametersBuilder<
  LeagueContext,
  LeagueNavigationParameters
> {
  build(): LeagueNavigationParameters {
    const { leagueResponse, regionResponse } = this.options
    // The region is named by its URL name alone, so `id` here is the league's and the region's id
    // is not carried along.
    return {
      id: String(leagueResponse.id),
      urlName: leagueResponse.url,
      regionUrlName: regionResponse.url,
      sportFamily: this.sportFamily,
    }
  }
}

export class SportEventNavigationParametersBuilder extends NavigationParametersBuilder<
  SportEventContext,
  SportEventNavigationParameters
> {
  build(): SportEventNavigationParameters {
    const { sportEventResponse, leagueResponse, regionResponse } = this.options
    return {
      id: String(sportEventResponse.id),
      urlName: sportEventResponse.url,
      leagueUrlName: leagueResponse.url,
      regionUrlName: regionResponse.url,
      sportFamily: this.sportFamily,
    }
  }
}
