// How each kind of sport is played, by lot.
import { pick } from '../random.ts'
import { fill } from './catalogue.ts'
import type { InningsRules, PointsRules, RoundsRules, SetsRules, Sport, StageRules } from './catalogue.ts'
import { pointChance, winChance } from './forecast.ts'
import { addTo, ScriptWriter, scriptOfResult, type Incident, type Script, type Side } from './script.ts'

/**
 * The functions below share one match. They move `writer.at` forward and write at that second, so
 * the order of their steps is the order of play.
 */
interface Match {
  readonly sport: Sport
  /** By how much the host is expected to lead at the end. */
  readonly lead: number
  readonly random: () => number
  readonly writer: ScriptWriter
}

const footballIncidentsPerMinute = { corner: 0.11, yellowCard: 0.045, redCard: 0.002, substitution: 0.07 } as const
const shootOut = { ru: 'Серия пенальти', en: 'Shoot-out' }
const pause = { ru: 'Перерыв', en: 'Break' }

/**
 * The lots are drawn from `random` in sequence, so an added or dropped draw changes what follows
 * it. A sport without live rules gets only a result, 1:0 or 0:1.
 */
export function play(sport: Sport, lead: number, random: () => number): Script {
  const match = { sport, lead, random, writer: new ScriptWriter() }
  switch (sport.live?.scoring) {
    case 'points':
      return playByTheClock(match, sport.live)
    case 'sets':
      return playSets(match, sport.live)
    case 'innings':
      return playInnings(match, sport.live)
    case 'rounds':
      return playRounds(match, sport.live)
    default:
      return scriptOfResult(addTo([0, 0], drawSide(match, winChance(sport, lead)), 1))
  }
}

function drawSide({ random }: Match, hostChance: number): Side {
  return random() < hostChance ? 0 : 1
}

/**
 * An expected total of 2.5 and a lead of 0.5 give 0.6: 1.5 for the host against 1 for the guest.
 * The limits leave even a clear outsider some scores.
 */
function hostShare({ sport, lead }: Match): number {
  return Math.min(0.85, Math.max(0.15, 0.5 + lead / (2 * sport.odds.total)))
}

/**
 * Needs at least one number, since `reduce` without a start value throws on an empty list.
 */
function meanOf(numbers: readonly number[]): number {
  return numbers.reduce((sum, number) => sum + number) / numbers.length
}

/** Lets the seconds pass, while each of the things happens so often a minute on average. */
function pass({ writer, random }: Match, seconds: number, things: [perMinute: number, happen: () => void][]): void {
  const end = writer.at + seconds
  // Draws an exponential waiting time in seconds; at 0.11 a minute it averages about 545. Taking 1
  // - random() keeps a draw of 0 out of the logarithm.
  const wait = (perMinute: number) => (-Math.log(1 - random()) * 60) / perMinute
  const due: [number, () => void][] = []
  for (const [perMinute, happen] of things) {
    for (let at = writer.at + wait(perMinute); at < end - 1; at += wait(perMinute)) due.push([at, happen])
  }
  // Each kind was drawn for the whole span on its own, so they are sorted before any happens.
  // Otherwise the writer's time would run backwards and scores would build on later ones.
  for (const [at, happen] of due.sort(([one], [other]) => one - other)) {
    writer.at = at
    happen()
  }
  writer.at = end
}

function playByTheClock(match: Match, rules: PointsRules): Script {
  const { sport, writer, random } = match
  const isGoalRare = rules.perMinute < 0.2
  const score = () => {
    const side = drawSide(match, hostShare(match))
    const points = pick(rules.steps, random)
    writer.addToPeriod(side, points, { score: addTo(writer.now.score, side, points), halts: isGoalRare })
    writer.report('goal', side)
  }
  const others = Object.entries(sport.family === 'Soccer' ? footballIncidentsPerMinute : {}).map(
    ([kind, perMinute]): [number, () => void] => [
      perMinute,
      () => writer.report(kind as Incident['kind'], drawSide(match, 0.5)),
    ],
  )

  // Seconds on the match clock before the stage. Added time and breaks are left out, so after a
  // half of 45 minutes the next starts at 2700, however long the first ran on.
  let before = 0
  const playStage = ({ name, minutes, matchPhase: phase }: StageRules) => {
    const length = minutes * 60
    if (phase === 'BREAK_IN_PLAY') {
      writer.beginStage({ name, phase })
      writer.at += length
      return
    }
    const [least, most] = rules.addedMinutes ?? [0, 0]
    // Between 1 and 5 added minutes, a draw of 0.5 gives 180 seconds.
    const added = Math.round(60 * (least + random() * (most - least)))
    // `perMinute` counts points, so it is divided by the mean step: 4 points a minute in steps
    // averaging 2 are 2 scores a minute. The clock is given the length without added time, which
    // lets the live status show the excess separately.
    writer.playPeriod({ name, phase, clock: { before, length } }, () =>
      pass(match, length + added, [[rules.perMinute / meanOf(rules.steps), score], ...others]),
    )
    before += length
  }
  const isLevel = () => writer.now.score[0] === writer.now.score[1]

  rules.stages.forEach(playStage)
  writer.endRegularTime()
  // In football only a cup tie needs a winner.
  const needsWinner = rules.overtime !== undefined && (sport.family !== 'Soccer' || random() < 0.2)
  if (!needsWinner || !isLevel()) return writer.finish()
  // Without penalties overtime is repeated until someone leads; with them it is played once and
  // the shoot-out decides.
  do rules.overtime.forEach(playStage)
  while (isLevel() && !rules.penalties)
  if (isLevel()) playShootOut(match)
  return writer.finish()
}

function playShootOut({ writer, random }: Match): void {
  let penalties = writer.now.penalties ?? [0, 0]
  writer.beginStage({ name: shootOut, phase: 'OVERTIME' })
  // Level penalties are compared only after both sides have shot, so 4:4 after five rounds leads
  // to a sixth. The first five are played out even if already decided.
  for (let round = 1; round <= 5 || penalties[0] === penalties[1]; round++) {
    for (const side of [0, 1] as const) {
      penalties = addTo(penalties, side, Number(random() < 0.7))
      writer.at += 30
      writer.note({ penalties })
    }
  }
  writer.at += 30
}

function playSets(match: Match, rules: SetsRules): Script {
  const { sport, lead, writer, random } = match
  const { setsToWin, pointsToWinSet, lastSetPoints = pointsToWinSet, gamePoints, minutesPerSet } = rules
  // A set to 6 in 40 minutes is reckoned as 10.2 points of about 235 seconds. A set of a single
  // point takes the whole time.
  const secondsPerPoint = (minutesPerSet * 60) / (pointsToWinSet === 1 ? 1 : pointsToWinSet * 1.7)
  const hostChance = pointChance(sport, rules, lead)
  let turn: Side = 0

  for (let set = 1; Math.max(...writer.now.score) < setsToWin; set++) {
    // With two sets to win, only the third can be the last.
    const target = set === 2 * setsToWin - 1 ? lastSetPoints : pointsToWinSet
    // With games to 6 and a lead of 2, 6:5 goes on, but 7:5 and 7:6 end the set. Without games,
    // 25:24 goes on until the lead is reached.
    const isWon = () => {
      const most = Math.max(...writer.period)
      // Where games are counted, a tie-break ends the set.
      const wasTieBreak = gamePoints !== undefined && most > target
      return wasTieBreak || (most >= target && most - Math.min(...writer.period) >= (rules.lead ?? 1))
    }
    writer.playPeriod({ name: fill(rules.stage, { n: String(set) }), phase: 'IN_PLAY' }, () => {
      while (!isWon()) {
        const side = drawSide(match, hostChance)
        const seconds = secondsPerPoint * (0.6 + 0.8 * random())
        // A game spends the same seconds itself, so time must not be added again.
        if (gamePoints) playGame(match, gamePoints, { winner: side, turn, seconds })
        else writer.at += seconds
        writer.addToPeriod(side, 1)
        turn = turn === 0 ? 1 : 0
      }
    })
    // Read from the period just played, so it has to come before the next set begins.
    writer.note({ score: addTo(writer.now.score, writer.period[0] > writer.period[1] ? 0 : 1, 1), halts: true })
    writer.at += 10
  }
  return writer.finish()
}

/** The last of the calls is only heard when both have reached the one before it: the advantage. */
function playGame(
  { writer, random }: Match,
  calls: readonly string[],
  { winner, turn, seconds }: { winner: Side; turn: Side; seconds: number },
): void {
  // Five calls put `top` at 3. A loser with fewer points leaves the winner at 3; a loser who also
  // gets 3 takes the winner through 4. The point that wins the game is not noted here, as the
  // caller then adds the game to the set.
  const top = calls.length - 2
  const loserGets = Math.floor(random() * (top + 1))
  const winnerGets = loserGets === top ? top + 1 : top
  let won = 0
  let lost = 0
  for (let rally = 0; rally <= winnerGets + loserGets; rally++) {
    const [host, guest] = winner === 0 ? [won, lost] : [lost, won]
    writer.note({ game: [calls[host] ?? '', calls[guest] ?? ''], turn })
    // Shared among the scores shown, including the opening one, so that the rallies add up to
    // `seconds`.
    writer.at += seconds / (winnerGets + loserGets + 1)
    if (lost < loserGets && (won === top || random() < 0.5)) lost++
    else won++
  }
}

function playInnings(match: Match, { innings, minutesPerInning, perInning, stage }: InningsRules): Script {
  const { writer, random } = match
  // In cricket an innings belongs to one side; in baseball both bat in each.
  const isShared = innings > 2
  const steps = isShared ? [1] : [1, 1, 1, 2, 4, 6]
  const needsExtraInning = () => isShared && writer.now.score[0] === writer.now.score[1]

  for (let inning = 1; inning <= innings || needsExtraInning(); inning++) {
    const turns: Side[] = isShared ? [1, 0] : [inning === 1 ? 0 : 1]
    const minutes = minutesPerInning / turns.length
    writer.playPeriod({ name: fill(stage, { n: String(inning) }), phase: 'IN_PLAY' }, () => {
      for (const turn of turns) {
        // `perInning` is one side's average, so the double is split by share: 0.5 with a host
        // share of 0.6 gives 0.6 and 0.4 runs.
        const runs = perInning * 2 * (turn === 0 ? hostShare(match) : 1 - hostShare(match))
        const score = () => {
          const points = pick(steps, random)
          writer.addToPeriod(turn, points, { score: addTo(writer.now.score, turn, points), halts: isShared })
        }
        writer.note({ turn })
        pass(match, minutes * 60, [[runs / meanOf(steps) / minutes, score]])
      }
    })
  }
  return writer.finish()
}

function playRounds(match: Match, { rounds, minutesPerRound, breakMinutes, stage }: RoundsRules): Script {
  const { sport, lead, writer, random } = match
  // Three draws less 1.5 have a standard deviation of 0.5, so doubling them spreads the length by
  // `totalDeviation`, and by three times that at the extremes.
  const spread = (random() + random() + random() - 1.5) * 2 * sport.odds.totalDeviation
  const fought = Math.min(rounds, Math.max(1, Math.round(sport.odds.total + spread)))
  const length = minutesPerRound * 60

  for (let round = 1; round <= fought; round++) {
    if (round > 1) {
      writer.beginStage({ name: pause, phase: 'BREAK_IN_PLAY' })
      writer.at += breakMinutes * 60
    }
    const name = fill(stage, { n: String(round) })
    writer.playPeriod({ name, phase: 'IN_PLAY', clock: { before: (round - 1) * length, length } }, () => {
      writer.at += length
    })
  }
  // The winner is drawn only now, so the score stays unset through the rounds.
  return writer.finish({ score: addTo([0, 0], drawSide(match, winChance(sport, lead)), 1) })
}
