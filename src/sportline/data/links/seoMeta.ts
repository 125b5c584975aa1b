/*
 * Flattens events into string maps for the templates of a page's metadata. A sport or region
 * element is walked down through its leagues to single events, each of which goes through
 * `buildSportEventSeoMeta` together with the sport, region and league around it. The sport is
 * handed down in the context, because the lower levels need it and do not carry it.
 */
import type { AppRouter } from '@/core/app/stores/router'
import { DateTime, LocaleDate } from '@/core/utils/date'
import { SportlineType } from '../records/enums'
import type { Sport, SportEvent, SportEventPlace } from '../records/types'
import type { RegionElement, SportElement } from '../tree/types'
import { resolveSportEventDetailsPageLink } from './pageLinks'

export type SportEventSeoMeta = Readonly<Record<string, string>>

/** The event page's absolute URL, or the router that knows it. */
type UrlSource = { url: string } | { router: Pick<AppRouter, 'getHref'> }

export type SportEventSeoContext = SportEventPlace & UrlSource & { sportEvent: SportEvent }
/** A region element does not know its sport. */
export type SportEventsSeoListContext = UrlSource & { sport?: Sport | null | undefined }

/**
 * An outright has a plain list of competitors and no host or guest, so these keys are absent for
 * it. A missing logo becomes an empty string, which keeps every value a string.
 */
function sidesOf(sportEvent: SportEvent): SportEventSeoMeta {
  if (sportEvent.type === SportlineType.Outright) return {}
  const { host, guest } = sportEvent.competitors
  return { home: host.name, away: guest.name, logoHome: host.logo ?? '', logoAway: guest.logo ?? '' }
}

/** What the templates of a page's title, description and structured data may say of an event. */
export function buildSportEventSeoMeta(context?: SportEventSeoContext | null): SportEventSeoMeta {
  if (!context) return {}
  const { sportEvent, sport, region, league } = context
  const kickoff = DateTime.withTimeStamp(sportEvent.kickoff)
  // Needed only when the context brings a router; a ready `url` is used as it stands.
  const link = resolveSportEventDetailsPageLink(sportEvent.navigationParameters)
  return {
    name: sportEvent.name,
    kickoff: String(sportEvent.kickoff),
    time: kickoff.toTime(),
    date: LocaleDate.create(sportEvent.kickoff).toFullLocaleDate(),
    startDateISO: kickoff.toISOString(),
    sport: sport.name,
    sportFamily: sport.navigationParameters.urlName,
    sportEmoji: sport.representation.emoji,
    region: region.name,
    league: league.name,
    url: 'url' in context ? context.url : context.router.getHref(link).absolute,
    ...sidesOf(sportEvent),
  }
}

export function buildRegionElementSeoMetaList(
  { region, leagues }: RegionElement,
  context: SportEventsSeoListContext,
): SportEventSeoMeta[] {
  // Without a sport the event's map cannot be filled, so the list is empty instead of partial.
  const { sport } = context
  if (!sport) return []
  return leagues.flatMap(({ league, sportEvents }) =>
    sportEvents.map(({ sportEvent }) => buildSportEventSeoMeta({ ...context, sportEvent, sport, region, league })),
  )
}

/** Outrights are left out. */
export function buildSportEventsSeoMetaList(
  element: SportElement | RegionElement | null | undefined,
  context: SportEventsSeoListContext,
): SportEventSeoMeta[] {
  if (!element) return []
  // Only a sport element has `regions`. A region element relies on the sport that the caller put
  // into the context, while a sport element replaces that one with its own.
  if (!('regions' in element)) return buildRegionElementSeoMetaList(element, context)
  return element.regions.flatMap((region) =>
    buildRegionElementSeoMetaList(region, { ...context, sport: element.sport }),
  )
}
