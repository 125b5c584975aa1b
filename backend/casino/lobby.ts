/*
 * Builds the answers of the casino lobby: sections, pages of games, winners, and the records of
 * groups, categories and games inside them. A lobby request first selects a list of section
 * recipes, and each recipe is then filled with content in the caller's language. Game sections and
 * direct game queries share the same selection and paging, so a section's next value continues
 * where its first page stopped.
 */
import type { EgsGamesRequest, EgsTopWinnersRequest, LobbyRequest, TopWinnersPeriod } from '@/api'
import type { Call } from '../area.ts'
import { casinoOf } from './casino.ts'
import { allGames, casinoFile, findGame, type Game, type Group, type SectionRecipe } from './catalogue.ts'
import { posterOf, type Shape } from './posters.ts'

const day = 86_400_000
const pageSize = 12
/**
 * Infinity puts the start of ALL_TIME before every date.
 */
const reachOf: Record<TopWinnersPeriod, number> = { DAY: day, WEEK: 7 * day, MONTH: 30 * day, ALL_TIME: Infinity }

function pageOf<Item>(all: readonly Item[], offset: number, limit: number) {
  const end = offset + limit
  // Of 30 entries at 12 a page, offset 12 gives next offset 24; offset 24 reaches past the end and
  // gives null.
  return { page: all.slice(offset, end), next: end < all.length ? { limit, offset: end } : null }
}

export function groupRecord({ say, language }: Call, group: Group) {
  const { src } = posterOf('groups', group.id, 'logo', language)
  // The icons come after the spread, because the group's own data would otherwise win.
  return { ...say<object>(group), iconUrls: { dark: src, light: src } }
}

export function categoryRecord({ say, world }: Call, id: string) {
  const { categories, specialCategories } = casinoFile(world)
  const category = [...categories, ...specialCategories].find((category) => category.id === id)
  return { ...say<object>(category), iconUrl: null, nameEn: category?.name.en }
}

/** Without `isNamed` the pictures leave the name to the card's own panel. */
export function gameRecord(call: Call, game: Game, isNamed = true) {
  const { world, session, say, language } = call
  const { id, jackpot, limits, currency } = game
  const casino = casinoOf(world)
  const group = casinoFile(world).groups.find(({ id }) => id === game.group)
  const poster = (shape: Shape) => posterOf('games', id, isNamed ? shape : 'plain', language)
  const money = (value: number) => ({ currency, value: Math.round(value * 100) / 100 })
  // A fraction of minutes, so the jackpot creeps up between calls: 1000 with 5 a minute stands at
  // 1060 after 12 minutes.
  const minutes = (world.now() - casino.openedAt) / 60_000
  return {
    ...say<object>(game),
    url: id,
    providerId: game.group,
    group: group && groupRecord(call, group),
    description: game.shortDescription[language],
    metaDescription: game.shortDescription[language],
    isFavorite: session.customer ? casino.favouritesOf(session.customer).includes(id) : false,
    categories: game.categories.map((category) => categoryRecord(call, category)),
    images: {
      preview: poster('portrait'),
      squareImage: poster('square'),
      jackpot: poster('jackpot'),
      background: null,
      phoneGamePage: null,
    },
    jackpot: jackpot && { amount: money(jackpot.value + jackpot.perMinute * minutes) },
    limits: limits && { min: money(limits.min), max: money(limits.max) },
  }
}

export function findGames({ world, session: { customer } }: Call, request: EgsGamesRequest): Game[] {
  const { group, category, gameIds, excludeGameIds } = request
  // Keeps the order of the ids and skips those without a game.
  const byIds = (ids: readonly string[]) => ids.flatMap((id) => findGame(world, id) ?? [])
  // Explicit ids win over a category. Favourites and history belong to a customer, so a guest gets
  // empty lists; they read the session because call.customer would refuse a guest.
  function choose() {
    if (gameIds) return byIds(gameIds)
    if (category === 'FAVOURITE_GAMES') return byIds(customer ? casinoOf(world).favouritesOf(customer) : [])
    if (category === 'HISTORY_GAMES') return byIds(customer ? casinoOf(world).playedBy(customer) : [])
    return allGames(world).filter(({ categories }) => !category || categories.includes(category))
  }
  // Applies to each way of choosing, so even games asked for by id can drop out.
  return choose().filter((game) => (!group || game.group === group) && !excludeGameIds?.includes(game.id))
}

export function gamesPage(call: Call, request: EgsGamesRequest, isNamed = true) {
  // A request by ids without a limit gets as many places as it names ids, so they fit on one page.
  const limit = request.limit ?? request.gameIds?.length ?? pageSize
  const { page, next } = pageOf(findGames(call, request), request.offset ?? 0, limit)
  return { games: page.map((game) => gameRecord(call, game, isNamed)), next }
}

export function winnersPage(call: Call, { filter, offset, limit }: Omit<EgsTopWinnersRequest, 'gameType'>) {
  const { world, say } = call
  const since = world.now() - reachOf[filter ?? 'ALL_TIME']
  // The filter returns a new array, so sorting leaves the demonstration data in its order.
  const all = casinoFile(world)
    .winners.filter(({ time }) => time >= since)
    .sort((one, other) => other.value - one.value)
  const { page, next } = pageOf(all, offset ?? 0, limit ?? pageSize)
  // Entries whose game is unknown drop out after the page is cut. A page can thus be shorter than
  // its limit, while next still counts by the full list.
  const winners = page.flatMap(({ game: id, value, player }) => {
    const game = findGame(world, id)
    if (!game) return []
    return { egsGame: gameRecord(call, game), winAmount: { currency: game.currency, value }, player: say(player) }
  })
  return { winners, next }
}

/**
 * A category takes precedence over a group. In the main lobby, sections meant for customers are
 * left out for guests.
 */
function recipesFor({ world, session }: Call, { group, category }: LobbyRequest): readonly SectionRecipe[] {
  const file = casinoFile(world)
  if (category === 'MY_GAMES') return file.favouriteLobby
  if (category) return file.categoryLobby
  return group ? file.groupLobby : file.lobby.filter(({ customersOnly }) => !customersOnly || session.customer)
}

function sectionOf(call: Call, recipe: SectionRecipe, request: LobbyRequest) {
  const { world, say, language } = call
  const { groups, categories } = casinoFile(world)
  // A recipe's own category beats the one requested, so a fixed section stays the same on other
  // pages.
  const category = recipe.category ?? request.category ?? ''
  // Lends its name to sections whose recipe has none, such as the list on a category's own page; a
  // category is tried before a group.
  const named = categories.find(({ id }) => id === request.category) ?? groups.find(({ id }) => id === request.group)
  const section = {
    ...say<object>(recipe),
    name: (recipe.name ?? named?.name)?.[language] ?? null,
    widgetId: recipe.jackpotWidgetId ?? recipe.widgetId,
    widgetOptions: recipe,
    allButtonText: null,
    iconUrl: null,
  }
  switch (recipe.typeId) {
    case 'GROUPS':
      return { ...section, groups: groups.map((group) => groupRecord(call, group)) }
    case 'PROMOTIONS':
      return { ...section, promotions: say(recipe.promotions) }
    case 'TOP_WINNERS': {
      // Gives no offset, so the section holds the first winners, and next leads on from there.
      const page = winnersPage(call, { filter: recipe.filter, limit: recipe.first })
      return { ...section, category: categoryRecord(call, category), ...page }
    }
    case 'GAMES_CATEGORY': {
      // Row lists get pictures without a name. This goes by widgetId, even where jackpotWidgetId
      // replaces it in the answer.
      const isNamed = !recipe.widgetId.endsWith('ROWS_LIST')
      // The group of the request is passed on, so inside a group's lobby only its games appear.
      const { games, next } = gamesPage(call, { ...request, category, limit: recipe.first }, isNamed)
      // True only if games are left over. A section that already shows everything gets no button,
      // and a cut one hides next so that the client does not page on.
      const isCut = recipe.pages === false && next !== null
      return {
        ...section,
        category: categoryRecord(call, category),
        games,
        next: isCut ? null : next,
        allButtonText: isCut ? say({ ru: 'Все', en: 'All' }) : null,
      }
    }
  }
}

export function lobbyOf(call: Call, request: LobbyRequest) {
  return recipesFor(call, request).map((recipe) => sectionOf(call, recipe, request))
}
