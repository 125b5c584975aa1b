const isId = (value: string) => /^\d+$/.test(value)

/** The league page that the partners' link names; an empty text when the link is incomplete. */
export function toLeagueAddress(link: readonly { key: string; value: string }[]): string {
  const values = new Map(link.filter(({ value }) => value).map(({ key, value }) => [key, encodeURIComponent(value)]))
  const family = values.get('SPORT_FAMILY')
  const region = values.get('REGION_URL_NAME')
  const name = values.get('LEAGUE_URL_NAME')
  const id = values.get('LEAGUE_ID')
  if (!family || !region || !name || !id) return ''

  if (isId(id)) return `/bets/${family}/${region}/${id}-${name}`
  // The server may have the two values under each other's key.
  return isId(name) ? `/bets/${family}/${region}/${name}-${id}` : ''
}
