/*
 * Runs the demonstration casino: it hands out seats, plays rounds and keeps each customer's
 * rounds, favourites and played games. Starting a game yields a token, the token finds the seat
 * again, and play settles a stake against the customer's balance or the seat's play money. A
 * customer's past is invented from the demonstration data when first needed, and new rounds are
 * put in front of it. All of this lives in memory, in one Casino for each world.
 */
import { randomUUID } from 'node:crypto'
import type { AccountHistoryStatus } from '@/api'
import { keptFor, Refusal } from '../area.ts'
import { rewardRound } from '../bonuses/rewards.ts'
import type { Customer } from '../customers.ts'
import type { Language, Text } from '../demo.ts'
import { createRandom, numberFor, pick, shuffle } from '../random.ts'
import type { Session } from '../sessions.ts'
import type { World } from '../world.ts'
import { allGames, findGame, type Game } from './catalogue.ts'

/** A round as the account history tells it; the amounts are in the customer's currency. */
export interface Round {
  readonly id: string
  readonly objectType: 'MG' | 'EGS' | 'EGSOW'
  readonly status: AccountHistoryStatus
  readonly date: number
  readonly gameId: string
  readonly gameName: Text
  /** The history's debit. */
  readonly stake: number
  /** The history's credit: what came back, the stake included. */
  readonly win: number
  readonly odds: number
}

/** One start of a game. Its token is all that the game's page knows of the player. */
export interface Seat {
  readonly game: Game
  readonly language: Language
  readonly session: Session
  /** Nobody in a demonstration. */
  readonly customer: Customer | undefined
  /**
   * Changes only on a seat without a customer; otherwise it keeps its starting value.
   */
  playMoney: number
}

interface HistoryRecipe {
  objectType: string
  count: number
  /**
   * How many rounds of each status to invent. These numbers decide the length of the history,
   * while count only spreads the dates.
   */
  statuses: Partial<Record<AccountHistoryStatus, number>>
  stake: [number, number]
  /** "90d". */
  within: string
}

interface PlayerRecipe {
  login: string
  favouriteGames?: string[]
  playedGames?: string[]
  history?: HistoryRecipe[]
}

/** Every demonstration game is the same one: the prize lies under one of three cards. */
export const rules = { cards: 3, odds: 2.88, playMoney: 1000 }

const day = 86_400_000
/**
 * Removes binary leftovers, as in 10 * 2.88, so that amounts stay whole cents.
 */
const toCents = (amount: number) => Math.round(amount * 100) / 100
const isRoundType = (type: string): type is Round['objectType'] => ['MG', 'EGS', 'EGSOW'].includes(type)

export const balanceAt = ({ customer, playMoney }: Seat) => customer?.balance ?? playMoney

export class Casino {
  /**
   * Invented dates count back from this moment, and jackpots grow from it.
   */
  readonly openedAt: number
  private readonly seats = new Map<string, Seat>()
  private readonly players = keptFor((customer: Customer) => this.recall(customer))

  constructor(private readonly world: World) {
    this.openedAt = world.now()
  }

  /** The newest first. */
  roundsOf(customer: Customer): readonly Round[] {
    return this.players(customer).rounds
  }

  favouritesOf(customer: Customer): readonly string[] {
    return this.players(customer).favourites
  }

  /** The game that was opened last comes first. */
  playedBy(customer: Customer): readonly string[] {
    return this.players(customer).played
  }

  /** Gives the seat's token. */
  seat(seat: Omit<Seat, 'playMoney'>): string {
    const token = randomUUID()
    this.seats.set(token, { ...seat, playMoney: rules.playMoney })
    // Looks at the session, not at the seat's customer, so a demonstration opened while logged in
    // is remembered as well.
    if (seat.session.customer) {
      const player = this.players(seat.session.customer)
      // The Set keeps the first occurrence: opening b after [a, b] gives [b, a].
      player.played = [...new Set([seat.game.id, ...player.played])]
    }
    return token
  }

  findSeat(token: string | null): Seat | undefined {
    return this.seats.get(token ?? '')
  }

  /**
   * Runs its checks before the draw, so a refused stake changes neither money nor history. The
   * card is a number from 0; one outside the three cards simply loses.
   */
  play(seat: Seat, stake: number, card: number) {
    const { customer, session, game } = seat
    // Refuses after a logout and also when somebody else has logged in to the same session.
    if (customer && session.customer !== customer) {
      throw new Refusal('ACCESS_DENIED', { ru: 'Войдите снова, чтобы играть', en: 'Log in again to play' })
    }
    // Written as a negation so that NaN fails too. A stake of 0.001 rounds to 0 and is refused as
    // a fraction of a cent.
    if (!(stake > 0) || stake !== toCents(stake)) {
      throw new Refusal('WRONG_STAKE', { ru: 'Такую ставку сделать нельзя', en: 'This stake is not possible' })
    }
    if (stake > balanceAt(seat)) throw new Refusal('NO_MONEY', { ru: 'Не хватает денег', en: 'Not enough money' })

    const prizeCard = Math.floor(this.world.random() * rules.cards)
    const win = card === prizeCard ? toCents(stake * rules.odds) : 0
    if (customer) {
      const date = this.world.now()
      const { rounds } = this.players(customer)
      // The id is worked out before the round goes in: with 5 rounds on record, numbered 0 to 4,
      // the new one gets 5.
      rounds.unshift({
        id: roundId(customer, rounds.length),
        objectType: 'MG',
        status: win ? 'MGC_WON' : 'MGC_LOST',
        date,
        gameId: game.id,
        gameName: game.name,
        stake,
        win,
        odds: rules.odds,
      })
      // Stake and win are booked as one change: at a stake of 10 it is -10 for a loss and +18.8
      // for a win.
      this.world.customers.changeBalance(customer, win - stake, date)
      rewardRound(this.world, customer, stake)
    } else seat.playMoney = toCents(seat.playMoney + win - stake)
    return { prizeCard, win, balance: balanceAt(seat) }
  }

  private recall(customer: Customer) {
    const { customers } = this.world.demo.file<{ customers: PlayerRecipe[] }>('customers')
    const recipe = customers.find(({ login }) => login === customer.login)
    const played = recipe?.playedGames ?? []
    // Ids that the catalogue lacks are dropped here, and if none is left the history draws on all
    // games.
    const known = played.flatMap((id) => findGame(this.world, id) ?? [])
    const games = known.length > 0 ? known : allGames(this.world)
    // Seeded with the login, so the same customer gets the same choice of rounds each time and the
    // world's own random numbers are not used up.
    const random = createRandom(numberFor(customer.login, 2 ** 31))
    // Numbers are given after sorting, the oldest getting 0, so that play can go on counting from
    // the length.
    const rounds: Round[] = (recipe?.history ?? [])
      .flatMap((line) => inventRounds(line, games, this.openedAt, random))
      .sort((one, other) => other.date - one.date)
      .map((round, index, { length }) => ({ ...round, id: roundId(customer, length - 1 - index) }))
    return { favourites: recipe?.favouriteGames ?? [], played, rounds }
  }
}

/**
 * Login 1000001 and number 5 give "710000010005". Ids stay unique because rounds are only ever
 * added.
 */
const roundId = ({ login }: Customer, number: number) => `7${login}${String(number).padStart(4, '0')}`

function inventRounds(recipe: HistoryRecipe, games: readonly Game[], now: number, random: () => number) {
  const { objectType, count, within } = recipe
  if (!isRoundType(objectType)) return []
  const [least, most] = recipe.stake
  // Two wins and one loss become a list of three statuses, which is then shuffled.
  const statuses = Object.entries(recipe.statuses).flatMap(([status, times]) =>
    Array.from({ length: times }, () => status as AccountHistoryStatus),
  )
  return shuffle(statuses, random).map((status, index) => {
    const game = pick(games, random)
    // Rounded to tens: halfway between 10 and 100 lies 55, which becomes 60.
    const stake = Math.round((least + random() * (most - least)) / 10) * 10
    // A performed exchange round does not tell its result, so it is drawn here, lost about two
    // times in three. The order of the draws shapes the whole history; another draw in between
    // would change what follows.
    const isLost = status === 'MGC_LOST' || (status === 'EXG_PERFORMED' && random() > 1 / rules.cards)
    // Odds of 1 make the win equal the stake, which is what a refund gives back.
    const odds = status === 'MGC_REFUND' ? 1 : rules.odds
    // The square crowds rounds towards the present: 3 rounds within "90d" lie 10, 40 and 90 days
    // back.
    const date = Math.round(now - Number.parseInt(within) * day * ((index + 1) / count) ** 2)
    const win = isLost ? 0 : toCents(stake * odds)
    return { objectType, status, date, gameId: game.id, gameName: game.name, stake, win, odds }
  })
}

export const casinoOf = keptFor((world: World) => new Casino(world))
