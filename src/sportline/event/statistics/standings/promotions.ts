/*
 * Sorts promotion ids into named zones and collects a tournament's distinct promotions for the
 * legend.
 */
import type { StandingsPromotion, StandingsTournament } from './buildStandingsTournament'

const promotionIdsByZone = {
  'continental-league': ['1', '9', '14', '16', '20', '25', '35'],
  'continental-league-playoff': ['2', '10', '15', '19', '29', '39', '40', '42', '44', '45'],
  'second-continental-league': ['3', '11', '17', '18', '26', '33', '36', '37', '38'],
  'second-continental-league-playoff': ['4', '24', '27'],
  'relegation-play-off': ['8', '23', '30'],
  'relegation-direct': ['7', '31'],
  'promotion-direct': ['5'],
  'promotion-playoff': ['6'],
  'next-round-play-off': ['28'],
}

export function getPromotionZone(id: string): string {
  // Whole ids are compared, so 1 does not match 14; an id in none of the lists falls back to the
  // last value here.
  return Object.entries(promotionIdsByZone).find(([, ids]) => ids.includes(id))?.[0] ?? 'filled'
}

/** The entries of the legend: each named promotion once. */
export function getPromotions({ seasons }: StandingsTournament): StandingsPromotion[] {
  // Repeats are judged by id alone and the first name wins. The index refers to the list already
  // filtered, which is why the search runs on that list too.
  return seasons
    .flatMap(({ groups }) => groups)
    .flatMap(({ teams }) => teams)
    .map(({ promotion }) => promotion)
    .filter(({ id, name }) => id && name)
    .filter(({ id }, index, named) => named.findIndex((other) => other.id === id) === index)
}
