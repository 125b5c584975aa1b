export type HomeBlockPriority = 'live' | 'prematch'

/** Without live events the pre-match ones move up into their block, and the lower block stays away. */
export function chooseBlockKind(
  priority: HomeBlockPriority,
  { hasLiveSportEvents, hasPrematchSportEvents }: Record<'hasLiveSportEvents' | 'hasPrematchSportEvents', boolean>,
): HomeBlockPriority | undefined {
  if (priority === 'live') return hasLiveSportEvents ? 'live' : 'prematch'
  return hasLiveSportEvents && hasPrematchSportEvents ? 'prematch' : undefined
}
