/*
 * Connects the casino's API names and addresses to the functions that do the work. Queries look
 * games up in the catalogue and shape them into records and pages for the lobby, the mutation
 * starts a game, and the remaining entries serve the game pages, rounds and posters. No state is
 * held here: each handler passes its call, or the call's world, on.
 */
import type {
  EgsCategoriesRequest,
  EgsGamesRequest,
  EgsTopWinnersRequest,
  GetEgsGameByUrlRequest,
  GetEgsGameRequest,
  LobbyRequest,
} from '@/api'
import { Content, type Area, type Call, type RouteCall } from '../area.ts'
import { asLanguage, casinoFile, findGame, type Artwork } from '../casino/catalogue.ts'
import { categoryRecord, findGames, gameRecord, gamesPage, groupRecord, lobbyOf, winnersPage } from '../casino/lobby.ts'
import { gamePage, htmlPage, playRound, readWidget, startGame } from '../casino/play.ts'
import { drawPoster, isShape } from '../casino/posters.ts'
import type { Text } from '../demo.ts'

/**
 * A category is listed only when at least one game of the asked group belongs to it, so the client
 * gets no empty categories.
 */
export default {
  queries: {
    'externalGames.getLobby': (call: Call<LobbyRequest>) => ({ items: lobbyOf(call, call.input) }),
    'externalGames.getGroups': (call: Call) => ({
      result: 'OK',
      groups: casinoFile(call.world).groups.map((group) => groupRecord(call, group)),
    }),
    'externalGames.getCategories': (call: Call<EgsCategoriesRequest>) => ({
      result: 'OK',
      categories: casinoFile(call.world)
        .categories.filter(({ id }) => findGames(call, { group: call.input.group, category: id }).length > 0)
        .map(({ id }) => categoryRecord(call, id)),
    }),
    'externalGames.getGames': (call: Call<EgsGamesRequest>) => gamesPage(call, call.input),
    'externalGames.getGame': (call: Call<GetEgsGameRequest>) => {
      // An unknown id is answered with a null game, not with a refusal.
      const game = findGame(call.world, call.input.gameId)
      return { game: game ? gameRecord(call, game) : null }
    },
    'externalGames.getGameByUrl': (call: Call<GetEgsGameByUrlRequest>) => {
      const game = findGame(call.world, call.input.gameUrl)
      // The game must also belong to the group in the address: a game of group `slots` asked for
      // under `live` gives null, just as an unknown game does.
      return { game: game?.group === call.input.groupUrl ? gameRecord(call, game) : null }
    },
    'externalGames.getTopWinners': (call: Call<EgsTopWinnersRequest>) => winnersPage(call, call.input),
  },
  mutations: {
    'externalGames.startGame': startGame,
  },
  routes: {
    'GET /iframe-widgets/egsGame': () => htmlPage(readWidget('egsGame')),
    'GET /posters/games/:id/:shape': (call) => {
      const game = findGame(call.world, call.params['id'])
      return poster(call, game?.picture, game?.name)
    },
    'GET /posters/groups/:id/:shape': (call) => {
      // An unknown group leaves both the icon and the name undefined, which `poster` turns into a
      // 404.
      const group = casinoFile(call.world).groups.find(({ id }) => id === call.params['id'])
      return poster(call, group?.icon, group?.name)
    },
  },
  outside: {
    'GET /games/:game': gamePage,
    'POST /games/rounds': playRound,
  },
} satisfies Area

/**
 * An unknown id, a missing picture or name and an unknown shape all end in the same 404 text. The
 * check also narrows `shape` from any text to one that `drawPoster` accepts. The language comes
 * from the query and is null when absent, so `asLanguage` has to turn it into a key of `name`.
 */
function poster({ params: { shape = '' }, query }: RouteCall, artwork?: Artwork, name?: Text): Content {
  if (!artwork || !name || !isShape(shape)) return new Content('text/plain', 'There is no such picture.', 404)
  return drawPoster(artwork, name[asLanguage(query.get('language'))], shape)
}
