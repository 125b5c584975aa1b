// The server's view of one bet of a slip. Of what the client sends only the ids and the bankers count.
import type { SlipEntry, SlipEntryInput, SlipEntryStatus, SlipFreeBet, SlipInfo, SlipStatus } from '@/api'
import type { Call } from '../area.ts'
import type { Text } from '../demo.ts'
import { betlineOf, type Offer } from '../line/line.ts'
import { combinedOdds } from './money.ts'
import { chooseSlipType, isSystemCode, slipTypesFor, smallestSystem, type SlipType } from './slipTypes.ts'

export interface JudgedSlip {
  readonly info: SlipInfo
  /**
   * The type that was settled on, which need not be the one that the client's code asked for.
   */
  readonly type: SlipType
  /** One for each entry; nothing for a runner that the line does not know. */
  readonly offers: readonly (Offer | undefined)[]
}

const maxSlipSize = 30
const maxSystemSize = 16
const limitsInRoubles = { leastStake: 20, mostStake: 500_000, mostWin: 2_000_000 }
const limitsInEuros = { leastStake: 0.5, mostStake: 5000, mostWin: 20_000 }
/**
 * Typed loosely so that includes also takes the null of an entry with nothing to report.
 */
const blocking: readonly unknown[] = ['CLOSED', 'SUSPENDED', 'MISSING']

const messages: Partial<Record<SlipStatus, Text>> = {
  EMPTY: { ru: 'В купоне нет исходов', en: 'The slip is empty' },
  DUPLICATE_EVENT: { ru: 'Исходы одного события нельзя объединить', en: 'Outcomes of one event cannot be combined' },
  MANY_ENTRIES: { ru: 'В купоне слишком много исходов', en: 'The slip has too many outcomes' },
  MARKETS_CHANGED: { ru: 'Приём ставок на один из исходов остановлен', en: 'One of the outcomes takes no bets now' },
}

export function judgeSlip(call: Call, sent: readonly SlipEntryInput[], code: string | null | undefined): JudgedSlip {
  const { world, session, language } = call
  // The runner alone finds the offer; if that belongs to another event or market than the client
  // says, the entry counts as missing.
  const offers = sent.map(({ event, market, runner }) => {
    const offer = world.line.offer(runner)
    return offer?.event.id === event && offer.market.id === market ? offer : undefined
  })

  // At least three runners must stay outside the bankers: five entries allow two, three allow
  // none. Of too many bankers the first ones sent keep the mark.
  const maxBankers = Math.max(0, sent.length - smallestSystem)
  const bankers = isSystemCode(code) ? sent.filter(({ banker }) => banker).slice(0, maxBankers) : []
  // The lookup among the bankers compares objects, not ids, which works because they are the very
  // objects of the sent list.
  const entries = sent.map((entry, index) => entryOf(entry, offers[index], bankers.includes(entry), world.now()))
  const offered = slipTypesFor(sent.length, bankers.length)
  const type = chooseSlipType(offered, code)
  const status = statusOf(entries, type)
  const factors = entries.map(({ odds, banker }) => ({ odds, isBanker: banker }))
  const totalOdds = combinedOdds(factors, type.systemSize)
  // Without a customer, or with a currency other than euros, the rouble limits hold.
  const { leastStake, mostStake, mostWin } = session.customer?.currency === 'EUR' ? limitsInEuros : limitsInRoubles

  // The highest stake keeps the win within mostWin: in roubles, odds of 8 give 2,000,000 / 8 =
  // 250,000, odds of 2 stop at mostStake, and at odds of 200,000 the resulting 10 is raised to the
  // least stake of 20.
  const info: SlipInfo = {
    status,
    maxSlipSize,
    maxSystemSize,
    maxBankers,
    minStake: leastStake,
    maxStake: Math.max(leastStake, Math.min(mostStake, Math.floor(mostWin / totalOdds))),
    totalOdds,
    entries,
    message: messages[status]?.[language] ?? null,
    slipType: type.code,
    slipTypes: offered.map(({ code, typeId, shortName, name }) => ({ code, typeId, shortName, name: name[language] })),
    freeBets: type.typeId === 'SYSTEM' ? [] : freebetsFor(call, totalOdds),
    trace: null,
  }
  return { info, type, offers }
}

function entryOf(sent: SlipEntryInput, offer: Offer | undefined, banker: boolean, ts: number): SlipEntry {
  const { event, market, runner } = sent
  // A suspended offer still shows its price; for a closed or missing one the client's own odds go
  // back.
  const hasPrice = offer !== undefined && offer.status !== 'closed'
  return {
    event,
    market,
    runner,
    odds: hasPrice ? offer.price : sent.odds,
    banker,
    marketStatus: entryStatusOf(sent, offer),
    betline: offer ? betlineOf(offer.event) : sent.betline,
    zeroMargin: offer?.event.hasZeroMargin(offer.market) ?? false,
    // The slip drops an answer that equals the last one, so nothing in it changes without need.
    ts: sent.ts ?? ts,
  }
}

/**
 * Prices are compared only while the offer is open, so a suspended one does not report a move.
 * Null means open at the odds that the client knows.
 */
function entryStatusOf({ odds }: SlipEntryInput, offer: Offer | undefined): SlipEntryStatus | null {
  if (!offer) return 'MISSING'
  if (offer.status !== 'open') return offer.status === 'closed' ? 'CLOSED' : 'SUSPENDED'
  if (offer.price === odds) return null
  return offer.price > odds ? 'PRICE_UP' : 'PRICE_DOWN'
}

/** A moved price alone is no change of markets: customers who allow such changes would have to accept each. */
function statusOf(entries: readonly SlipEntry[], { typeId }: SlipType): SlipStatus {
  if (entries.length === 0) return 'EMPTY'
  if (new Set(entries.map(({ event }) => event)).size < entries.length) return 'DUPLICATE_EVENT'
  // Twenty entries on different events are fine as an accumulator but too many as a system.
  if (entries.length > (typeId === 'SYSTEM' ? maxSystemSize : maxSlipSize)) return 'MANY_ENTRIES'
  return entries.some(({ marketStatus }) => blocking.includes(marketStatus)) ? 'MARKETS_CHANGED' : 'OK'
}

/**
 * A freebet stays listed when the odds are too low for it, with oddsValid false; odds equal to
 * leastOdds are enough.
 */
function freebetsFor({ session: { customer }, world, language }: Call, odds: number): SlipFreeBet[] {
  return [...(customer ? world.bets.freebetsOf(customer) : [])].map((freebet) => ({
    name: freebet.name[language],
    amount: freebet.amount,
    oddsValid: odds >= freebet.leastOdds,
    freeBetId: freebet.id,
    promoActionUrl: freebet.promotion?.url ?? null,
    promoActionTermsPage: freebet.promotion?.termsKey ?? null,
    promoActionCategoryId: freebet.promotion?.categoryId ?? null,
    transferType: freebet.transferType,
  }))
}
