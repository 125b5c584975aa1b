import type { Banner, BannerGroup, BannerRoute } from '@/api'
import { BannerLocation } from './enums'

export interface BannerPlace {
  /** A `BannerLocation`; the server sends them as plain strings. */
  location: string
  customLocationId: string
}

interface Page {
  name: unknown
  params: Readonly<Record<string, string | readonly string[] | undefined>>
}

const allPages = 'VIRTUAL_ROUTE_ALL_PAGES'
const customLocation: string = BannerLocation.CUSTOM

function isMeantFor(banner: Banner, { location, customLocationId }: BannerPlace): boolean {
  if (banner.location === customLocation) return (banner.customLocationId ?? '') === customLocationId
  return banner.location === location
}

/** Among the available values "*" stands for any, and the empty string for none. */
function isShownOn(route: BannerRoute, page: Page): boolean {
  if (route.name === allPages) return true
  return (
    route.name === page.name &&
    route.parameters.every(
      ({ name, availableValues }) =>
        availableValues.includes('*') || availableValues.includes(String(page.params[name] ?? '')),
    )
  )
}

const weightOf = ({ weight }: BannerGroup) => weight ?? 0

/**
 * Draws one of the groups that fit the place and the page, each with the chance of its weight, and gives it with the
 * banners for that place alone. `random` lies between 0 and 1.
 */
export function chooseGroup(
  groups: readonly BannerGroup[],
  place: BannerPlace,
  page: Page,
  random: number,
): BannerGroup | undefined {
  const candidates = groups
    .map((group) => ({ ...group, banners: group.banners.filter((banner) => isMeantFor(banner, place)) }))
    .filter(({ banners, displayRoutes }) => banners.length > 0 && displayRoutes.some((route) => isShownOn(route, page)))
    .sort((a, b) => weightOf(b) - weightOf(a))

  const drawn = random * candidates.reduce((total, group) => total + weightOf(group), 0)
  let sum = 0
  return candidates.find((group) => (sum += weightOf(group)) >= drawn)
}
