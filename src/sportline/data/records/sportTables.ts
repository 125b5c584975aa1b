/*
 * Holds the fixed values that depend on a sport's family: playing time, headline colours, number
 * of price columns and emoji. Each table is built once by `table`, which freezes it and removes
 * the prototype, so all readers share the same data and an unknown family gives undefined. Readers
 * must therefore bring their own fallback, as `getSportEmoji` does with the trophy. Keys match
 * exactly, including their letter case.
 */
import { SportFamily } from './SportFamily'

/** Looked up with the family that the server sent, which may be one that this client does not know. */
type BySportFamily<Value> = Readonly<Partial<Record<string, Value>>>

/** Without a prototype, so that a family or tab called "constructor" finds nothing. */
function table<Value>(entries: Partial<Record<SportFamily, Value>>): BySportFamily<Value> {
  // Copying onto an object without a prototype leaves only the listed families to be found; on an
  // ordinary object "constructor" would give a function. The freeze reaches one level deep, so
  // values that are objects have to be frozen themselves.
  return Object.freeze(Object.assign(Object.create(null) as Record<string, Value>, entries))
}

/** The regular playing time. */
export const matchDurationMinutes = table({ [SportFamily.Soccer]: 90 })

/** The colour of a sport's headline. */
export const sportBackgroundDark = table({
  [SportFamily.ESport]: '#2A1E41',
  [SportFamily.Cricket]: '#41701F',
  [SportFamily.AustralianRules]: '#2D782D',
  [SportFamily.Rugby]: '#339955',
  [SportFamily.RugbyLeague]: '#339955',
  [SportFamily.RugbyUnion]: '#339955',
  [SportFamily.Baseball]: '#1C6427',
  [SportFamily.AmericanFootball]: '#46782D',
  [SportFamily.Volleyball]: '#BF6A40',
  [SportFamily.Tennis]: '#9B5231',
  [SportFamily.Soccer]: '#2D7837',
  [SportFamily.TableTennis]: '#083E6C',
  [SportFamily.Squash]: '#BF6A40',
  [SportFamily.Snooker]: '#2D8668',
  [SportFamily.WaterPolo]: '#337799',
  [SportFamily.Futsal]: '#3A86AC',
  [SportFamily.Floorball]: '#2D8686',
  [SportFamily.Bandy]: '#2D6886',
  [SportFamily.Darts]: '#BF4040',
  [SportFamily.Badminton]: '#2D8686',
  [SportFamily.Boxing]: '#7B3636',
  [SportFamily.MMA]: '#7B3636',
  [SportFamily.Motorsport]: '#AC3A3A',
  [SportFamily.WinterSports]: '#3A5FAC',
  [SportFamily.BeachVolleyball]: '#AC7C3A',
  [SportFamily.Handball]: '#3A86AC',
  [SportFamily.Basketball]: '#7E5F3A',
  [SportFamily.IceHockey]: '#2E4A65',
  [SportFamily.BeachSoccer]: '#AC7C3A',
  [SportFamily.Curling]: '#333399',
  [SportFamily.Golf]: '#4A862D',
  [SportFamily.Basketball3x3]: '#7E5F3A',
  [SportFamily.AlpineSkiing]: '#3E6274',
  [SportFamily.Biathlon]: '#175F82',
  [SportFamily.CrossCountrySkiing]: '#213268',
  [SportFamily.SkiJumping]: '#364E7D',
  [SportFamily.Cycling]: '#433AAC',
  [SportFamily.Equestrian]: '#884A2A',
  [SportFamily.FieldHockey]: '#279B75',
  [SportFamily.FormulaE]: '#AC3A3A',
  [SportFamily.GaelicFootball]: '#2D782D',
  [SportFamily.GaelicHurling]: '#1C6427',
  [SportFamily.Pesapallo]: '#8F513D',
  [SportFamily.Sailing]: '#3A86AC',
  [SportFamily.Bowls]: '#4A862D',
})

/**
 * Holds only the families whose light colour differs from the dark one. A sport without an entry
 * here, such as soccer, is shown in its dark table colour in the light theme too, so a missing
 * entry is not a missing colour.
 */
export const sportBackgroundLight = table({ [SportFamily.ESport]: '#3B2D58' })

/**
 * One object serves many sports, and `table` does not freeze what its entries point to. Without
 * its own freeze, changing the size through one sport would change it for all the others that
 * share it.
 */
const threeColumns = Object.freeze({ size: 3 })
const twoColumns = Object.freeze({ size: 2 })

/** How many price columns a sport's lists have unless a market says otherwise. */
export const defaultMarketColumnsBySport = table<{ readonly size: number }>({
  [SportFamily.Soccer]: threeColumns,
  [SportFamily.IceHockey]: threeColumns,
  [SportFamily.Handball]: threeColumns,
  [SportFamily.Floorball]: threeColumns,
  [SportFamily.Futsal]: threeColumns,
  [SportFamily.WaterPolo]: threeColumns,
  [SportFamily.RugbyLeague]: threeColumns,
  [SportFamily.Tennis]: twoColumns,
  [SportFamily.Badminton]: twoColumns,
  [SportFamily.Curling]: twoColumns,
  [SportFamily.Basketball]: twoColumns,
  [SportFamily.Volleyball]: twoColumns,
  [SportFamily.TableTennis]: twoColumns,
  [SportFamily.Snooker]: twoColumns,
  [SportFamily.BeachVolleyball]: twoColumns,
  [SportFamily.Baseball]: twoColumns,
  [SportFamily.Darts]: twoColumns,
  [SportFamily.Squash]: twoColumns,
  [SportFamily.Cricket]: twoColumns,
  [SportFamily.Bowls]: twoColumns,
  [SportFamily.ESport]: twoColumns,
  [SportFamily.Rugby]: twoColumns,
  [SportFamily.Golf]: twoColumns,
  [SportFamily.Cycling]: twoColumns,
  [SportFamily.AlpineSkiing]: twoColumns,
  [SportFamily.Bandy]: twoColumns,
  [SportFamily.BeachSoccer]: twoColumns,
  [SportFamily.Biathlon]: twoColumns,
  [SportFamily.Boxing]: twoColumns,
  [SportFamily.Equestrian]: twoColumns,
  [SportFamily.Motorsport]: twoColumns,
  [SportFamily.Sailing]: twoColumns,
  [SportFamily.SkiJumping]: twoColumns,
  [SportFamily.AustralianRules]: twoColumns,
  [SportFamily.Specials]: twoColumns,
})

/**
 * Not exported, so that callers go through `getSportEmoji` and get its fallback. Families without
 * an entry, such as golf or snooker, end up with the trophy.
 */
const sportEmoji = table({
  [SportFamily.Soccer]: '⚽',
  [SportFamily.Volleyball]: '🏐',
  [SportFamily.IceHockey]: '🏒',
  [SportFamily.Handball]: '🤾🏿',
  [SportFamily.Tennis]: '🎾',
  [SportFamily.AlpineSkiing]: '🎿',
  [SportFamily.Basketball]: '🏀',
  [SportFamily.Darts]: '🎯',
  [SportFamily.Motorsport]: '🏎️',
  [SportFamily.Cricket]: '🏏',
  [SportFamily.AmericanFootball]: '🏈',
  [SportFamily.MMA]: '🥊',
  [SportFamily.Badminton]: '🏸',
  [SportFamily.TableTennis]: '🏓',
  [SportFamily.Baseball]: '⚾',
  [SportFamily.Rugby]: '🏉',
  [SportFamily.Boxing]: '🥊',
  [SportFamily.RugbyLeague]: '🏉',
  [SportFamily.WaterPolo]: '🤽',
  [SportFamily.Futsal]: '⚽',
  [SportFamily.ESport]: '🎮',
})

/**
 * Null and undefined are first turned into a string, since they cannot serve as a key. The family
 * is not put into another letter case here, so it has to be spelled as in `SportFamily` or the
 * trophy is returned.
 */
export function getSportEmoji(family?: string | null): string {
  return sportEmoji[family ?? ''] ?? '🏆'
}
