// How a match went, once it is over.
import type { MatchStatistics, MatchStatisticsItem, MatchStatisticsPlayer } from '@/api'
import type { Language, Text } from '../demo.ts'
import type { LineEvent } from '../line/event.ts'
import { addTo, sumOf, type Incident, type Score, type Side } from '../line/script.ts'
import { numberFor } from '../random.ts'
import { headOf, scoresOf, sideNames } from './games.ts'

/**
 * The values are of host and guest, in this order; the unit is written straight after each.
 */
type Figure = readonly [type: string, name: Text, values: Score, unit?: string]

// Eleven first names and seventeen surnames, which share no divisor: 187 players in a row have names of their own.
const firstNames = {
  ru: ['Антон', 'Борис', 'Виктор', 'Денис', 'Лев', 'Марк', 'Олег', 'Павел', 'Роман', 'Тимур', 'Юрий'],
  en: ['Anton', 'Boris', 'Victor', 'Denis', 'Leo', 'Mark', 'Oleg', 'Pavel', 'Roman', 'Timur', 'Yuri'],
}
/**
 * Both languages need the same names in the same order, since one index picks from either list.
 */
const surnames = {
  ru: 'Ардов Велес Горин Дарен Зорич Кастен Ланге Морено Норд Ривас Тарин Вальд Дорн Керн Селин Ферро Шорин'.split(' '),
  en: 'Ardov Veles Gorin Daren Zorich Kasten Lange Moreno Nord Rivas Tarin Wald Dorn Kern Selin Ferro Shorin'.split(
    ' ',
  ),
}

/** A team's shirt number always belongs to the same player. */
export function playerOf(teamId: number, shirt: number, language: Language): MatchStatisticsPlayer {
  // Ten numbers for each team id are as many as the shirts from 2 to 11, so teams with
  // neighbouring ids do not share those players. Team 3 with shirt 7 gives 37: first name 4 and
  // surname 3, counted from 0, which is Leo Daren.
  const nameOf = (names: readonly string[]) => names[(10 * teamId + shirt) % names.length] ?? ''
  const [firstName, surname] = [nameOf(firstNames[language]), nameOf(surnames[language])]
  return {
    shirtNumber: String(shirt),
    playerName: `${firstName} ${surname}`,
    playerShortName: `${surname} ${firstName.charAt(0)}.`,
  }
}

/** A match that was ended by hand has a result only; its goals are spread over the ninety minutes. */
export function footballIncidentsOf({
  incidents,
  moment,
}: LineEvent): Pick<Incident, 'kind' | 'side' | 'minute' | 'score'>[] {
  // Recorded incidents go out as they are; what follows is for a game that has none.
  if (incidents.length > 0) return incidents
  // The host's goals all come first. A 2:1 gives the sides 0, 0, 1 in the minutes 23, 45 and 68,
  // with the scores 1:0, 2:0 and 2:1.
  const sides = ([0, 1] as const).flatMap((side) => Array.from({ length: moment.score[side] }, () => side))
  let score: Score = [0, 0]
  return sides.map((side, index) => {
    // Each goal has to carry the score right after it, so the running score moves on before the
    // record is made.
    score = addTo(score, side, 1)
    return { kind: 'goal', side, minute: String(Math.ceil((90 * (index + 1)) / (sides.length + 1))), score }
  })
}

/** The shirt of the outfield player whom an incident is told of, from 2 to 11. */
export function shirtIn({ seed }: LineEvent, { kind, minute }: Pick<Incident, 'kind' | 'minute'>): number {
  // The same minute and kind in the same game lead to the same shirt, which lets the report and
  // the list of scorers agree on a player. The side is not part of the key.
  return 2 + numberFor(`${minute} ${kind} ${seed}`, 10)
}

/**
 * The rows of the figures table. Goals, corners and cards come from the game itself, the others
 * are drawn from its seed.
 */
function figuresOf(event: LineEvent): Figure[] {
  const { league, moment, incidents, seed } = event
  const both = (valueOf: (side: Side) => number): Score => [valueOf(0), valueOf(1)]
  // Both bounds can be drawn, hence the 1 added to the span. The key holds side, figure and seed,
  // so each side gets a draw of its own.
  const drawn = (what: string, least: number, most: number) =>
    both((side) => least + numberFor(`${side} ${what} ${seed}`, most - least + 1))
  const counted = (kind: Incident['kind']) =>
    both((side) => incidents.filter((one) => one.kind === kind && one.side === side).length)
  // Only the host's draw is used. The guest gets the rest up to 100, which stays between 35 and 65
  // as well.
  const [possession] = drawn('possession', 35, 65)
  // Goals plus saves, so a side never has fewer shots on target than goals. The shots further down
  // add the wide ones for the same reason.
  const onTarget = sumOf([moment.score, drawn('saves', 1, 6)])

  if (league.sport.family === 'Soccer') {
    return [
      ['ball_possession', { ru: 'Владение мячом', en: 'Ball possession' }, [possession, 100 - possession], '%'],
      ['shots', { ru: 'Удары', en: 'Shots' }, sumOf([onTarget, drawn('wide', 2, 9)])],
      ['shots_on_target', { ru: 'Удары в створ', en: 'Shots on target' }, onTarget],
      ['corner_kicks', { ru: 'Угловые', en: 'Corners' }, counted('corner')],
      ['yellow_cards', { ru: 'Жёлтые карточки', en: 'Yellow cards' }, counted('yellowCard')],
      ['red_cards', { ru: 'Красные карточки', en: 'Red cards' }, counted('redCard')],
    ]
  }
  // Sports that score in points get fouls alone.
  if (league.sport.live?.scoring === 'points')
    return [['fouls', { ru: 'Нарушения', en: 'Fouls' }, drawn('fouls', 4, 18)]]
  return []
}

function itemOf([type, name, [host, guest], unit = '']: Figure, language: Language): MatchStatisticsItem {
  // The share of both values together: 3 and 1 become 75 and 25. Where both are 0 the divisor is
  // 1, and both shares are 0.
  const percent = (value: number) => String(Math.round((100 * value) / (host + guest || 1)))
  return {
    type,
    name: name[language],
    firstTeamValue: `${host}${unit}`,
    firstTeamPercent: percent(host),
    firstTeamTotal: null,
    secondTeamValue: `${guest}${unit}`,
    secondTeamPercent: percent(guest),
    secondTeamTotal: null,
  }
}

export function reportOf(event: LineEvent, language: Language): MatchStatistics {
  const { family } = event.league.sport
  // Other sports get empty lists of goals, cards and substitutions; their scores and figures are
  // still filled in.
  const incidents = (family === 'Soccer' ? footballIncidentsOf(event) : []).map(({ kind, side, minute, score }) => {
    const teamId = event.competitors[side]?.id ?? 0
    const shirt = shirtIn(event, { kind, minute })
    const player = playerOf(teamId, shirt, language)
    // A substitution tells of one shirt, the player who goes off. The one who comes on wears a
    // number 12 higher, so 5 is replaced by 17, and none of the eleven can be meant.
    const substitute = playerOf(teamId, shirt + 12, language)
    return { kind, score, player, substitute, when: { team: sideNames[side], time: minute } }
  })
  const only = (...kinds: Incident['kind'][]) => incidents.filter(({ kind }) => kinds.includes(kind))

  return {
    ...headOf(event, language),
    family,
    resultScore: event.moment.score.join(':'),
    scores: scoresOf(event),
    goals: only('goal').map(({ when, player, score: [homeTeamScore, awayTeamScore] }) => ({
      ...when,
      type: '0',
      homeTeamScore,
      awayTeamScore,
      assists: [],
      disabled: false,
      playerDto: player,
    })),
    cards: only('yellowCard', 'redCard').map(({ when, kind, player }) => ({
      ...when,
      color: kind === 'redCard' ? 'Red' : 'Yellow',
      playerDto: player,
    })),
    substitutions: only('substitution').map(({ when, player, substitute }) => ({
      ...when,
      incoming: substitute,
      outgoing: player,
    })),
    periods: [{ type: 'ALL', groups: [{ type: 'main', items: figuresOf(event).map((one) => itemOf(one, language)) }] }],
  }
}
