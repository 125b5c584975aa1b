/*
 * Sends the casino's requests through the shared API client and hands callers the useful part of
 * each answer. Every function gives the client a selector for its operation and the variables
 * under `options`; most add request settings such as `silent`. Some unwrap a single field, some
 * return the answer as it came, and the lobby is rearranged on the way. No state is kept between
 * calls, and a rejected request goes straight to the caller.
 */
import {
  getEgsCategories,
  getEgsGameById,
  getEgsGameByUrl,
  getEgsGames,
  getEgsGroups,
  getEgsLobby,
  getEgsTopWinners,
  startEgsGame,
  type EgsCategoriesRequest,
  type EgsGamesRequest,
  type EgsGroupsRequest,
  type EgsStartGameRequest,
  type EgsTopWinnersRequest,
  type GetEgsGameByUrlRequest,
  type LobbyRequest,
} from '@/api'
import { getApiClient } from '@/api/client'
import { splitLobby } from './records'

/** The casino's one way to the server. Nothing is caught here. */
export function useExternalGamesApi() {
  // The functions live at module level, so each call returns the same ones in a new object.
  return { getGroups, getCategories, getGames, getGameById, getGameByUrl, getLobby, getTopWinners, startGame }
}

async function getGroups(options: EgsGroupsRequest, silent = false) {
  const answer = await getEgsGroups(
    getApiClient(),
    ({ queries }) => queries.externalGames.getGroups,
    { options },
    { silent },
  )
  return answer.groups
}

async function getCategories(options: EgsCategoriesRequest, silent = false) {
  const answer = await getEgsCategories(
    getApiClient(),
    ({ queries }) => queries.externalGames.getCategories,
    { options },
    { silent },
  )
  return answer.categories
}

/**
 * The answer is returned whole, unlike that of `getCategories`, so callers pick the fields
 * themselves.
 */
function getGames(options: EgsGamesRequest, silent = false) {
  return getEgsGames(getApiClient(), ({ queries }) => queries.externalGames.getGames, { options }, { silent })
}

/**
 * Takes the bare id and wraps it here, whereas `getGameByUrl` expects its options ready made.
 */
async function getGameById(gameId: string) {
  const options = { gameId }
  const answer = await getEgsGameById(getApiClient(), ({ queries }) => queries.externalGames.getGame, { options })
  return answer.game
}

async function getGameByUrl(options: GetEgsGameByUrlRequest) {
  const answer = await getEgsGameByUrl(getApiClient(), ({ queries }) => queries.externalGames.getGameByUrl, { options })
  return answer.game
}

async function getLobby(options: LobbyRequest, silent = false) {
  const answer = await getEgsLobby(
    getApiClient(),
    ({ queries }) => queries.externalGames.getLobby,
    { options },
    { silent },
  )
  // Callers get `items` without the sections of unknown kinds, and `games` as one flat list in
  // which a game may occur twice.
  return splitLobby(answer.items)
}

function getTopWinners(options: EgsTopWinnersRequest, silent = false) {
  return getEgsTopWinners(getApiClient(), ({ queries }) => queries.externalGames.getTopWinners, { options }, { silent })
}

/** A start moves no money, so it may be repeated. */
function startGame(options: EgsStartGameRequest) {
  // Only this call sets a timeout and retries of its own; the queries leave both to the client.
  return startEgsGame(
    getApiClient(),
    ({ mutations }) => mutations.externalGames.startGame,
    { options },
    { timeout: 30_000, retry: 5 },
  )
}
