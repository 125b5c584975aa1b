import { SportFamilyName } from '@/api'

type SportFamilies = { readonly [Name in keyof typeof SportFamilyName]: Lowercase<(typeof SportFamilyName)[Name]> }

/** The server's sport families in lower case, as addresses and records carry them. */
export const SportFamily = Object.freeze(
  Object.fromEntries(Object.entries(SportFamilyName).map(([name, family]) => [name, family.toLowerCase()])),
) as SportFamilies
export type SportFamily = SportFamilies[keyof SportFamilies]

export const allSportFamilies: readonly SportFamily[] = Object.freeze(Object.values(SportFamily))
