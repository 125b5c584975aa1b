// A match is written down whole before it begins. What it looks like at any second is then only looked up,
// so the line needs no loop, and a clock that jumps by hours costs nothing.
import type { Text } from '../demo.ts'
import type { MatchPhase } from './catalogue.ts'

/** 0 is the host, 1 the guest. */
export type Side = 0 | 1
export type Score = readonly [host: number, guest: number]

/** All times of a script are seconds after the kick-off. */
export interface Stage {
  readonly name: Text
  readonly phase: MatchPhase
  readonly from: number
  /** The seconds on the match clock before this stage, and those of the stage without added time. */
  readonly clock?: { readonly before: number; readonly length: number }
}

export interface Moment {
  readonly at: number
  readonly stage: Stage
  /** Goals, points or runs; sets where sets are played. */
  readonly score: Score
  /** The score of each period or set so far, the running one too. */
  readonly periods: readonly Score[]
  /** The points of the running game, as they are called. */
  readonly game?: readonly [string, string] | undefined
  /** Who serves or bats. */
  readonly turn?: Side | undefined
  readonly penalties?: Score
  /** Bets are suspended for some seconds after it. */
  readonly halts?: boolean
}

export interface Incident {
  readonly at: number
  readonly kind: 'goal' | 'corner' | 'yellowCard' | 'redCard' | 'substitution'
  readonly side: Side
  /** Counted from 1. */
  readonly period: number
  /** As reports write it: "17", "45+2". */
  readonly minute: string
  readonly score: Score
}

export interface Script {
  readonly moments: readonly Moment[]
  readonly incidents: readonly Incident[]
  readonly periods: readonly { readonly from: number; readonly to: number }[]
  /** The end of regular time, which decides most markets. */
  readonly regular: Moment
  readonly final: Moment
}

const notBegun: Stage = { name: { ru: 'Не начался', en: 'Not begun' }, phase: 'PRE_GAME', from: 0 }
const finished = { ru: 'Завершён', en: 'Finished' }

export const beforeKickoff: Moment = { at: 0, stage: notBegun, score: [0, 0], periods: [] }

export function addTo([host, guest]: Score, side: Side, points: number): Score {
  return side === 0 ? [host + points, guest] : [host, guest + points]
}

export function sumOf(scores: readonly Score[]): Score {
  return scores.reduce<Score>((sum, [host, guest]) => [sum[0] + host, sum[1] + guest], [0, 0])
}

export function momentAt({ moments }: Script, second: number): Moment {
  let found = beforeKickoff
  for (const moment of moments) {
    if (moment.at > second) break
    found = moment
  }
  return found
}

/** The minute that is being played: "17", in added time "45+2". */
export function minuteOf({ from, clock }: Stage, second: number): string {
  const { before = 0, length = Infinity } = clock ?? {}
  const played = second - from
  if (played < length) return String(Math.floor((before + played) / 60) + 1)
  return `${(before + length) / 60}+${Math.floor((played - length) / 60) + 1}`
}

/** Writes a script from its beginning to its end. */
export class ScriptWriter {
  /** Where the writing stands; only ever moved forward. */
  at = 0
  now = beforeKickoff
  private readonly moments: Moment[] = []
  private readonly incidents: Incident[] = []
  private readonly periods: { from: number; to: number }[] = []
  private regular: Moment | undefined

  get period(): Score {
    return this.now.periods.at(-1) ?? [0, 0]
  }

  note(change: Partial<Omit<Moment, 'at'>>): void {
    this.now = { ...this.now, halts: false, ...change, at: Math.round(this.at) }
    this.moments.push(this.now)
  }

  beginStage(stage: Omit<Stage, 'from'>): void {
    this.note({ stage: { ...stage, from: Math.round(this.at) } })
  }

  playPeriod(stage: Omit<Stage, 'from'>, play: () => void): void {
    const from = Math.round(this.at)
    this.now = { ...this.now, periods: [...this.now.periods, [0, 0]] }
    this.beginStage(stage)
    play()
    this.periods.push({ from, to: Math.round(this.at) })
  }

  addToPeriod(side: Side, points: number, change: Partial<Moment> = {}): void {
    this.note({ periods: [...this.now.periods.slice(0, -1), addTo(this.period, side, points)], ...change })
  }

  report(kind: Incident['kind'], side: Side): void {
    const { stage, periods, score } = this.now
    const at = Math.round(this.at)
    this.incidents.push({ at, kind, side, period: periods.length, minute: minuteOf(stage, at), score })
  }

  endRegularTime(): void {
    this.regular = { ...this.now, at: Math.round(this.at) }
  }

  finish(change: Partial<Moment> = {}): Script {
    const stage: Stage = { name: finished, phase: 'POST_GAME', from: Math.round(this.at) }
    this.note({ stage, game: undefined, turn: undefined, ...change })
    const { moments, incidents, periods, now: final, regular = final } = this
    return { moments, incidents, periods, regular, final }
  }
}

/** The script of a match of which only the result is known. */
export function scriptOfResult(score: Score): Script {
  return new ScriptWriter().finish({ score, periods: [score] })
}
