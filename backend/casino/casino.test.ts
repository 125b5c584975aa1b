/*
 * Plays the card game on a seeded backend and checks the bookkeeping of money and rounds, the
 * refusals, and the covers of the catalogue. The first two tests sit a customer down through the
 * same token lookup that the game's page uses.
 */
import { expect, it } from 'vitest'
import { Backend } from '../server.ts'
import type { Session } from '../sessions.ts'
import { casinoOf } from './casino.ts'
import { allGames, casinoFile, findGame } from './catalogue.ts'

function sitDown(isDemo: boolean) {
  const { world } = new Backend({ seed: 1 })
  const casino = casinoOf(world)
  const customer = world.customers.find('1000001')!
  // A session of which the casino reads only the customer. It stays logged in for a demonstration
  // too; there just the seat lacks the customer.
  const session = { customer } as Session
  const game = findGame(world, 'darts')!
  const seat = casino.findSeat(casino.seat({ game, language: 'ru', session, customer: isDemo ? undefined : customer }))!
  return { casino, customer, session, seat }
}

it.each([true, false])('books rounds and moves the balance by them unless they are a demonstration (%s)', (isDemo) => {
  const { casino, customer, seat } = sitDown(isDemo)
  const { balance } = customer
  // Must be taken as a number now, because play adds to the very array that roundsOf returns.
  const past = casino.roundsOf(customer).length
  // Without older rounds the slice below would end at -0, which is 0, and come out empty.
  expect(past).toBeGreaterThan(0)
  for (let round = 0; round < 20; round++) casino.play(seat, 10, 0)

  const rounds = casino.roundsOf(customer)
  const played = rounds.slice(0, -past)
  expect(played).toHaveLength(isDemo ? 0 : 20)
  // Summing amounts such as 18.8 leaves tiny binary errors, hence the loose comparison.
  expect(customer.balance).toBeCloseTo(played.reduce((sum, { stake, win }) => sum + win - stake, balance))
  expect(new Set(rounds.map(({ id }) => id)).size).toBe(rounds.length)
})

it('refuses stakes that are no money or too much of it, and every stake after a logout', () => {
  const { casino, customer, session, seat } = sitDown(false)
  for (const stake of [-10, 0, Number.NaN, 0.001]) expect(() => casino.play(seat, stake, 0)).toThrow('WRONG_STAKE')
  expect(() => casino.play(seat, Math.ceil(customer.balance) + 1, 0)).toThrow('NO_MONEY')
  // The seat still holds its customer, so the refusal comes from the session alone.
  session.customer = undefined
  expect(() => casino.play(seat, 10, 0)).toThrow('ACCESS_DENIED')
})

it('gives every game a cover that its neighbours do not have', () => {
  const { world } = new Backend({ seed: 1 })
  const games = allGames(world)
  expect(new Set(games.map(({ picture }) => picture.picture)).size).toBe(games.length)

  const sections = casinoFile(world).lobby.flatMap(({ category }) => category ?? [])
  const alike = sections.flatMap((section) => {
    const row = games.filter(({ categories }) => categories.includes(section))
    // The first game of a row has no left neighbour and compares with undefined.
    return row.flatMap(({ id, picture }, index) =>
      picture.tile[0] === row[index - 1]?.picture.tile[0] ? `${section}: ${row[index - 1]?.id}, ${id}` : [],
    )
  })
  expect(alike).toEqual([])
})
