import { RouteName } from '@/core/routing'

interface PageLink {
  name: string
  params: Record<string, string>
}

/** The page of a sport's coming events; without a sport, of all. */
export function resolvePrematchSportPageLink({ urlName }: { urlName?: string }): PageLink {
  return { name: RouteName.SPORTLINE_PREMATCH_EVENTS, params: urlName ? { family: urlName.toLowerCase() } : {} }
}
