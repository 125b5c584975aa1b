/*
 * Describes the casino's demonstration data and reads games and their start settings from it.
 * Games and starts are written sparsely in the data, and the functions here fill the gaps from
 * defaults, so other code should go through them instead of the raw lists.
 */
import type {
  EgsAvailability,
  EgsGameTypeId,
  EgsStartCodeType,
  LobbyItemType,
  LobbyLayout,
  TopWinnersPeriod,
} from '@/api'
import type { Language, Text } from '../demo.ts'
import type { World } from '../world.ts'

/** A cover: a drawing of demo/pictures on two colours. */
export interface Artwork {
  tile: readonly [string, string]
  picture: string
}

/** One game of demo/casino.json, the defaults filled in. More members: see the file. */
export interface Game {
  id: string
  group: string
  name: Text
  shortDescription: Text
  categories: readonly string[]
  typeId: EgsGameTypeId
  hasDemo: boolean
  currency: string
  picture: Artwork
  /**
   * The value is the amount at the casino's opening; perMinute is added as time passes.
   */
  jackpot: { value: number; perMinute: number } | null
  availability: EgsAvailability | null
  limits: { min: number; max: number } | null
}

export interface Group {
  id: string
  url: string
  name: Text
  icon: Artwork
}

export interface SectionRecipe {
  typeId: LobbyItemType
  widgetId: LobbyLayout
  jackpotWidgetId?: LobbyLayout
  name: Text | null
  /**
   * Without one, the section takes the category of the request.
   */
  category?: string | null
  filter?: TopWinnersPeriod
  /** How many entries the section begins with, and the size of its pages. */
  first?: number
  /**
   * False cuts the section after its first entries and offers a button for the rest.
   */
  pages?: boolean
  customersOnly?: boolean
  promotions?: readonly unknown[]
}

interface Start {
  startCode: EgsStartCodeType
  gameUrl: string
  /**
   * Takes the place of gameUrl when given.
   */
  gameHtml?: Text
  refusal?: Text
}

interface CasinoFile {
  defaults: Game
  games: readonly Partial<Game>[]
  groups: readonly Group[]
  categories: readonly { id: string; name: Text }[]
  specialCategories: CasinoFile['categories']
  lobby: readonly SectionRecipe[]
  groupLobby: readonly SectionRecipe[]
  categoryLobby: readonly SectionRecipe[]
  favouriteLobby: readonly SectionRecipe[]
  winners: readonly { game: string; value: number; time: number; player: unknown }[]
  starts: { default: Start } & Record<'groups' | 'games', Record<string, Partial<Start>>>
}

export const casinoFile = (world: World) => world.demo.file<CasinoFile>('casino')

export function allGames(world: World): Game[] {
  const { defaults, games } = casinoFile(world)
  // A shallow merge: a game that states its limits replaces them whole, and a stated null beats
  // the default.
  return games.map((game) => ({ ...defaults, ...game }))
}

export const findGame = (world: World, id: string | undefined) => allGames(world).find((game) => game.id === id)

export function startOf(world: World, { id, group }: Game): Start {
  const { starts } = casinoFile(world)
  // The game's own entry beats its group's, which beats the default. A missing entry spreads to
  // nothing.
  return { ...starts.default, ...starts.groups[group], ...starts.games[id] }
}

export const asLanguage = (text: string | null): Language => (text === 'en' ? 'en' : 'ru')
