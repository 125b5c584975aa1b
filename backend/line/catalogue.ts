// What demo/line.json holds; demo/README.md explains the figures.
import type { Demo, Text } from '../demo.ts'

/**
 * The types here vanish at run time, so they do not catch a figure of the wrong shape in the data;
 * code that reads it relies on the data keeping to them.
 */
export type MatchPhase = 'PRE_GAME' | 'IN_PLAY' | 'BREAK_IN_PLAY' | 'OVERTIME' | 'POST_GAME'

export interface Competitor {
  readonly id: number
  readonly name: Text
  readonly strength: number
  readonly colour?: string
}

export interface RunnerTemplate {
  /**
   * A plain string stands for both languages, a `Text` has one wording for each. `fill` accepts
   * either.
   */
  readonly name: string | Text
  readonly tags: readonly string[]
  readonly r: number
  readonly c: number
  readonly handicap?: string
  readonly chance?: number
}

export interface MarketTemplate {
  readonly marketTypeId: number
  readonly name: Text
  readonly primary: boolean
  /**
   * A closed list: a new kind must be added here before typed code can name it, and a `switch`
   * over the kinds then needs a case for it.
   */
  readonly of:
    | 'winner'
    | 'difference'
    | 'total'
    | 'hostTotal'
    | 'guestTotal'
    | 'bothScore'
    | 'score'
    | 'chance'
    | 'field'
  readonly cols: number
  readonly selectionTypes: readonly string[]
  readonly runners: readonly RunnerTemplate[]
  readonly lines?: readonly number[]
  /** The period that it is about, counted from 1. */
  readonly stage?: number
  readonly places?: number
}

export interface StageRules {
  readonly name: Text
  readonly minutes: number
  readonly matchPhase: MatchPhase
}

export interface PointsRules {
  readonly scoring: 'points'
  readonly timeDirection: 'DIRECT' | 'REVERSE'
  readonly steps: readonly number[]
  readonly perMinute: number
  /**
   * Exactly two numbers when given; `readonly` keeps either from being changed in place.
   */
  readonly addedMinutes?: readonly [number, number]
  readonly stages: readonly StageRules[]
  readonly overtime?: readonly StageRules[]
  readonly penalties?: boolean
}

export interface SetsRules {
  readonly scoring: 'sets'
  readonly setsToWin: number
  readonly pointsToWinSet: number
  readonly lastSetPoints?: number
  readonly lead?: number
  readonly minutesPerSet: number
  readonly gamePoints?: readonly string[]
  readonly stage: Text
}

export interface InningsRules {
  readonly scoring: 'innings'
  readonly innings: number
  readonly minutesPerInning: number
  readonly perInning: number
  readonly stage: Text
}

export interface RoundsRules {
  readonly scoring: 'rounds'
  readonly timeDirection: 'DIRECT' | 'REVERSE'
  readonly rounds: number
  readonly minutesPerRound: number
  readonly breakMinutes: number
  readonly stage: Text
}

export interface Sport {
  readonly id: number
  readonly family: string
  readonly name: Text
  readonly urlName: string
  readonly weight: number
  readonly odds: { home: number; per100: number; deviation: number; total: number; totalDeviation: number }
  /**
   * `scoring` tells the four kinds of rules apart. Fields such as `timeDirection` exist on only
   * some of them, so compare `scoring` first, and rule out null before that.
   */
  readonly live: PointsRules | SetsRules | InningsRules | RoundsRules | null
  readonly mainMarkets: readonly unknown[]
  readonly marketGroups: readonly unknown[]
  readonly markets: readonly MarketTemplate[]
  readonly outrightMarkets: readonly MarketTemplate[]
  readonly regions: readonly Region[]
}

export interface Region {
  readonly id: number
  readonly name: Text
  readonly url: string
  readonly family: string | null
  /**
   * The data nests leagues inside regions and sports, so these three fields would be redundant
   * there; `readLeagues` adds them.
   */
  readonly leagues: readonly Omit<League, 'sport' | 'region' | 'place'>[]
}

export interface League {
  readonly id: number
  readonly name: Text
  readonly url: string
  readonly weight: number
  readonly top?: boolean
  readonly topOrder?: number
  readonly zeroMargin?: boolean
  readonly stream?: boolean
  readonly widgetType?: string
  readonly withoutMarkets?: boolean
  /** For each outright event the types of its markets. */
  readonly outrights?: readonly (readonly number[])[]
  readonly competitors: readonly Competitor[]
  /**
   * The same object for all leagues of a sport, not a copy. The leagues reached through its
   * `regions` are the raw ones, without sport, region or place.
   */
  readonly sport: Sport
  readonly region: Region
  /** Its place in the lists. */
  readonly place: number
}

/** All leagues in the order of the lists, each with its sport and region. */
export function readLeagues(demo: Demo): League[] {
  // Places are given after flattening, so they run from 0 through all sports: if the first sport
  // has three leagues, the first league of the second gets place 3. Reordering the data therefore
  // changes the places.
  return demo
    .file<{ sports: Sport[] }>('line')
    .sports.flatMap((sport) =>
      sport.regions.flatMap((region) => region.leagues.map((league) => ({ ...league, sport, region }))),
    )
    .map((league, place) => ({ ...league, place }))
}

/** Fills the words in braces, in both languages. */
export function fill(text: string | Text, words: Readonly<Record<string, string | Text>>): Text {
  // Builds one language at a time, so a plain template still comes out in two versions when its
  // words differ by language.
  const inOne = (language: keyof Text) => {
    const said = (part: string | Text) => (typeof part === 'string' ? part : part[language])
    // A sign belongs to the key: "{+x}" looks up "+x", not "x". A word without an entry stays as
    // it is, braces included. Inserted words are not searched for braces again.
    return said(text).replace(/\{([+-]?\w+)\}/g, (whole, word: string) => said(words[word] ?? whole))
  }
  return { ru: inOne('ru'), en: inOne('en') }
}
