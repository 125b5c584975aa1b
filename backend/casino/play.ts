/*
 * Starts games and serves the page and the rounds of the demonstration game. startGame checks
 * whether the caller may play, opens a seat and puts its token in the address. The page and each
 * round then come back with that token alone, without the caller's session, so they take player,
 * language and money from the seat.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { EgsStartGameRequest } from '@/api'
import { Content, Refusal, type Call, type OutsideCall } from '../area.ts'
import { isSelfExcluded, selfExcludedText } from '../limits.ts'
import { inLanguage } from '../answering/call.ts'
import { backendFolder } from '../demo.ts'
import { balanceAt, casinoOf, rules } from './casino.ts'
import { allGames, findGame, startOf } from './catalogue.ts'
import { readDrawing } from './posters.ts'

export const readWidget = (name: string) => readFileSync(join(backendFolder, 'widgets', `${name}.html`), 'utf8')
export const htmlPage = (markup: string) => new Content('text/html; charset=utf-8', markup)

const noSeat = new Content('text/plain', 'This game is over. Start it from the lobby again.', 404)

export async function startGame(call: Call<EgsStartGameRequest>) {
  const { input, world, session, language } = call
  const game = findGame(world, input.id)
  if (!game) throw new Refusal('GAME_NOT_FOUND', { ru: 'Такой игры нет', en: 'There is no such game' })
  // The refusal and the markup are taken out so that the rest can be sent to the client as it is.
  const { refusal, gameHtml, ...start } = startOf(world, game)
  if (refusal) throw new Refusal('GAME_UNAVAILABLE', refusal)
  if (input.isDemo && !game.hasDemo) {
    throw new Refusal('NO_DEMO', { ru: 'У этой игры нет демо-режима', en: 'This game has no demonstration' })
  }
  // In a demonstration call.customer must stay unread, since reading it refuses a guest.
  const customer = input.isDemo ? undefined : call.customer
  if (customer && !customer.identification.canGamble) {
    throw new Refusal('CANNOT_GAMBLE', { ru: 'Сначала пройдите идентификацию', en: 'Complete identification first' })
  }
  if (customer && isSelfExcluded(customer, world.now())) throw new Refusal('SELF_EXCLUDED', selfExcludedText)

  // Comes after all refusals, so a refused start neither opens a seat nor enters the played games.
  const token = casinoOf(world).seat({ game, language, session, customer })
  if (gameHtml) return { ...start, gameUrl: gameHtml[language] + readWidget('straws') }
  const address = start.gameUrl
    .replace('{origin}', await world.outside.address())
    .replace('{game}', game.id)
    .replace('{isDemo}', String(input.isDemo))
  // The token is joined with "&", so gameUrl must already contain a query.
  return { ...start, gameUrl: `${address}&seat=${token}` }
}

export function gamePage({ world, query }: OutsideCall): Content {
  const seat = casinoOf(world).findSeat(query.get('seat'))
  if (!seat) return noSeat
  const { game, customer, language, session } = seat
  const currency = customer?.currency ?? game.currency
  // Includes the game itself. The next game is the following sibling, and the last leads back to
  // the first: (2 + 1) % 3 is 0.
  const siblings = allGames(world).filter(({ group, typeId }) => group === game.group && typeId === game.typeId)
  const table = {
    ...rules,
    language,
    currency,
    name: game.name[language],
    colours: game.picture.tile,
    drawing: readDrawing(game.picture),
    isDemo: !customer,
    balance: balanceAt(seat),
    stakes: currency === 'RUB' ? [10, 50, 100, 500] : [0.5, 1, 5, 10],
    nextGameId: siblings[(siblings.findIndex(({ id }) => id === game.id) + 1) % siblings.length]?.id,
    exitAddress: `${session.origin}/egs-exit.html?url=/quick-bets`,
  }
  // A "</script>" inside a name could end a surrounding script. The escape reads back as the same
  // character.
  const data = JSON.stringify(table).replaceAll('<', String.raw`\u003c`)
  // Passed as a function because replace would interpret signs such as "$&" in a plain string.
  return htmlPage(readWidget('game').replace("'{table}'", () => data))
}

export function playRound({ world, query }: OutsideCall): Content {
  const casino = casinoOf(world)
  const seat = casino.findSeat(query.get('seat'))
  if (!seat) return noSeat
  const answer = (value: object) => new Content('application/json', JSON.stringify(value))
  try {
    // A missing stake becomes 0 and is refused by play.
    return answer(casino.play(seat, Number(query.get('stake')), Number(query.get('card'))))
  } catch (error) {
    // A refusal is an ordinary answer for the page to show, in the seat's language; other errors
    // go on to the caller.
    if (error instanceof Refusal) return answer({ refusal: inLanguage(error.text, seat.language) })
    throw error
  }
}
