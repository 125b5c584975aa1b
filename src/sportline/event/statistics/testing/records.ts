// Fixed statistics for stories and tests.
import type {
  LeagueStanding,
  MatchCard,
  MatchEventStatistics,
  MatchGoal,
  MatchScore,
  MatchStatistics,
  MatchStatisticsItem,
} from '@/api'
import type { PastMatch, StatisticTeam } from '../match/pastMatches'

/**
 * The side stays null here because it depends on the match; pair fills it in.
 */
const team = (id: string, name: string): StatisticTeam => ({ id, name, type: null, country: null, logo: null })
/**
 * Spreads each team into a new object, so one team can be at home in one match and away in
 * another. The winner of a match is looked up by this type.
 */
const pair = (home: StatisticTeam, away: StatisticTeam) => [
  { ...home, type: 'HOME' },
  { ...away, type: 'AWAY' },
]
const player = (name: string) => ({ shirtNumber: null, playerName: `Anton ${name}`, playerShortName: `${name} A.` })

/**
 * In a table of twenty, ids 3 and 15 put the two teams far enough apart for a folded table to show
 * two separate stretches, 2 to 4 and 14 to 16.
 */
export const host = team('3', 'Northern Harbour')
export const guest = team('15', 'Athletic Club of the Southern Highlands')
const third = team('9', 'Riverside')

/**
 * Entries come out in the order in which the names are written, and the first set and the score
 * columns depend on that order.
 */
export function scores(values: Record<string, string>): MatchScore[] {
  return Object.entries(values).map(([type, value]) => ({ type, value }))
}

/** A league whose teams have their positions as ids. */
export function standings(count: number, changes: Partial<LeagueStanding> = {}, firstId = 1): LeagueStanding[] {
  // Zones go by place in the table. With three rows or fewer the last key replaces an earlier one,
  // so in a table of three the third place is Relegation.
  const zones: Record<number, string[]> = {
    1: ['1', 'Champions’ cup'],
    2: ['1', 'Cup'],
    3: ['2', 'Qualification'],
    [count]: ['7', 'Relegation'],
  }
  return Array.from({ length: count }, (_, index) => {
    // Ids count from firstId but positions from 1: with firstId 11 the second row has id 12 and
    // position 2.
    const id = String(firstId + index)
    const [promotionId = null, promotionName = null] = zones[index + 1] ?? []
    // The figures agree with each other: the sixth row has 19 wins, 4 draws and 7 losses, which
    // make 30 matches and 61 points. From the 26th row on the wins would be negative, so keep the
    // count at 25 or below. The changes come last and apply to every row alike.
    return {
      categoryName: 'Northland',
      tournamentName: 'First league',
      seasonName: 'First league 2030',
      seasonYear: '2030',
      leagueTableId: 'A',
      leagueTableName: 'First league',
      leagueTableRound: '30',
      leagueTableType: 'total',
      sortPositionTotal: String(index + 1),
      matchesTotal: '30',
      winTotal: String(24 - index),
      drawTotal: '4',
      lossTotal: String(2 + index),
      pointsTotal: String(76 - 3 * index),
      goalsTotal: `${70 - 2 * index}:${20 + index}`,
      promotionId,
      promotionName,
      promotionIdLive: null,
      promotionNameLive: null,
      team: { ...([host, guest].find((one) => one.id === id) ?? team(id, `Team number ${id}`)), sport: null },
      ...changes,
    }
  })
}

export function pastMatch(changes: Partial<PastMatch> = {}): PastMatch {
  // Months count from 0 in this constructor, so the date is 5 March, at midnight local time.
  return {
    id: null,
    gameScore: null,
    resultScore: '2:1',
    resultScores: null,
    tournamentName: null,
    winner: 'HOME',
    status: '100',
    matchDate: new Date(2030, 2, 5).getTime(),
    teams: pair(host, guest),
    ...changes,
  }
}

/**
 * A change replaces a whole field, so a list given here takes the place of the default list and is
 * not merged with it.
 */
export function matchStatistics(changes: Partial<MatchEventStatistics> = {}): MatchEventStatistics {
  const draw = pastMatch({ resultScore: '0:0', winner: 'DRAW' })
  // The host plays away here and the home side wins, so this is a defeat for the host.
  const onPenalties = pastMatch({ resultScore: '1:1', status: '120', teams: pair(third, host) })
  // The head-to-head figures are set by hand, not counted from the two joint matches; 3 and 3 wins
  // with 1 draw make the total of 7.
  return {
    id: '1',
    matchDate: null,
    family: 'Soccer',
    teams: pair(host, guest),
    joinMatches: [pastMatch(), draw],
    homeMatches: [pastMatch(), draw, onPenalties],
    awayMatches: [pastMatch({ resultScore: '98:104', winner: 'AWAY', teams: pair(third, guest) })],
    zazoze24Head2Head: { firstMatchYear: 2020, total: 7, draws: 1, wins: [3, 3], goals: [11, 21] },
    ...changes,
  }
}

/**
 * The side is that of the team credited with the goal. The changes are spread last and can
 * override any field, the unused ones included.
 */
export function goal(time: string | null, side = 'HOME', changes: Partial<MatchGoal> = {}): MatchGoal {
  const unused = { homeTeamScore: null, awayTeamScore: null, assists: null }
  return { time, team: side, type: '0', disabled: false, playerDto: player('Gorin'), ...unused, ...changes }
}

export function card(time: string, side = 'AWAY', color = 'Yellow'): MatchCard {
  return { time, team: side, color, playerDto: player('Lange') }
}

/**
 * The guest's percentage is the rest up to 100, so a host value of 25 gives 75.
 */
function figure(type: string, name: string, values: [string, string], hostPercent: number): MatchStatisticsItem {
  return {
    type,
    name,
    firstTeamValue: values[0],
    firstTeamPercent: String(hostPercent),
    firstTeamTotal: null,
    secondTeamValue: values[1],
    secondTeamPercent: String(100 - hostPercent),
    secondTeamTotal: null,
  }
}

/** A cup tie that went to penalties. */
export function postMatchStatistics(changes: Partial<MatchStatistics> = {}): MatchStatistics {
  const items = [
    figure('ball_possession', 'Ball possession', ['58%', '42%'], 58),
    figure('shots', 'Shots on target', ['3', '9'], 25),
  ]
  // The goals fit the scores: without the disabled one there are two for each side, and both home
  // goals fall in the first half, hence 2:0 and then 2:2. Full time and overtime are equal, so an
  // overtime column would read 0:0.
  return {
    id: '1',
    matchDate: null,
    family: 'SOCCER',
    resultScore: '2:2',
    teams: pair(host, guest),
    scores: scores({ HT: '2:0', FT: '2:2', OT: '2:2', AP: '4:3' }),
    goals: [
      goal('10'),
      goal('45+2'),
      goal('29', 'AWAY', { disabled: true }),
      goal('57', 'AWAY', { type: 'Own goal' }),
      goal('88', 'AWAY'),
    ],
    cards: [card('11'), card('11', 'HOME'), card('110', 'AWAY', 'Yellow/red')],
    substitutions: [{ time: '60', team: 'HOME', incoming: player('Nord'), outgoing: player('Rivas') }],
    periods: [{ type: 'ALL', groups: [{ type: 'main', items }] }],
    ...changes,
  }
}
