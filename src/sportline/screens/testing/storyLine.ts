// The fixed line of the stories: an event for every state of a row.
import {
  BetlineTimeDirection,
  CompetitorSide,
  FavoriteSportEventInjectionKey,
  RunnerTag,
  type ChangeFavoriteState,
  type IsFavoriteEvent,
  type IsStreamAvailable,
  type LeagueResponse,
  type LiveStatusResponse,
  type MarketResponse,
  type SportEventResponse,
  type UseFavoriteLeague,
} from '@/sportline/data'
import { treeOf } from '@/sportline/data/testing/records'
import {
  eventResponse,
  leagueResponse,
  liveEventResponse,
  marketResponse,
  outrightEventResponse,
  regionResponse,
  runnerResponse,
  sportResponse,
} from '@/sportline/data/testing/responses'
import { RouteName } from '@/core/routing'
import { computed, provide, shallowReactive } from 'vue'
import { useRouter } from 'vue-router'
import { provideSportEventsSettings } from '../rows/listProviders'

const { HOME, DRAW, AWAY, UNDER, OVER } = RunnerTag
/**
 * Taken once, when the module loads, so that lines built later with another `move` have the same
 * times.
 */
const createAt = Date.now()
const hour = 3_600_000

/**
 * The ids are those that the helpers below give their markets: `winner` makes 1 and `total` is 5,
 * while `twoWay` makes 2, which is listed as an alternative to 1.
 */
const mainMarkets = [
  { id: 1, name: 'Исход матча', altMarketTypeIds: [2], weight: 2 },
  { id: 5, name: 'Тотал', altMarketTypeIds: [], weight: 1 },
]

/**
 * Any country but `RU` gets the second region, with the country as its family.
 */
function league(id: number, name: string, [sportId, sportName, family]: [number, string, string], country = 'RU') {
  const isRussia = country === 'RU'
  const region = regionResponse({ id: isRussia ? 1 : 2, name: isRussia ? 'Россия' : 'Европа', family: country })
  return leagueResponse({
    id,
    name,
    region,
    sport: sportResponse({ id: sportId, name: sportName, family, mainMarkets }),
  })
}

/**
 * The first two leagues share a sport but lie in different regions; the other three have a sport
 * each.
 */
const north = league(1, 'Лига Севера. Регулярный чемпионат', [1, 'Футбол', 'Soccer'])
const coast = league(2, 'Кубок побережья. Отборочный турнир', [1, 'Футбол', 'Soccer'], 'EU')
const tennis = league(3, 'Открытый турнир', [2, 'Теннис', 'Tennis'])
const hockey = league(4, 'Ледовая лига', [3, 'Хоккей', 'IceHockey'])
const cyber = league(5, 'Осенний кубок', [4, 'Киберспорт', 'ESport'])

/** A price of 0 leaves its column without a runner. */
function market(id: number, tags: RunnerTag[], prices: number[], handicap?: string): MarketResponse {
  // Numbered before the filter below, so a gap stays where it is: prices 0, 21 and 1.01 leave the
  // runners with `c` 1 and 2, and column 0 is empty. A price that is not given counts as 0.
  const runners = tags.map((tag, c) => runnerResponse({ id: c + 1, c, tags: [tag], price: prices[c] ?? 0, handicap }))
  // The columns are counted by the tags, not by the runners that are left.
  const own = { cols: tags.length, selectionTypes: tags, runners: runners.filter(({ price }) => price > 0) }
  return marketResponse({ id, marketTypeId: id, ...own })
}

const winner = (...prices: number[]) => market(1, [HOME, DRAW, AWAY], prices)
const twoWay = (...prices: number[]) => market(2, [HOME, AWAY], prices)
/**
 * One object for several events, so nothing may change it in place.
 */
const total = market(5, [UNDER, OVER], [1.72, 2.08], '2.5')

/**
 * The names are split at a hyphen with spaces around it. The slash within a doubles pair is no
 * separator, so each pair becomes one competitor.
 */
function match(id: number, names: string, league: LeagueResponse, markets: MarketResponse[]) {
  const [host = '', guest = ''] = names.split(' - ')
  const competitors = [
    { id: 1, name: host, homeAway: CompetitorSide.Host },
    { id: 2, name: guest, homeAway: CompetitorSide.Guest },
  ]
  // 27 hours ahead is a later calendar day, whatever the hour at which the stories are opened.
  return { id, competitors, league, markets, marketsCount: 14, kickoff: createAt + 27 * hour }
}

/**
 * The status is spread last and may replace the score, the stage or the time; the event's own
 * fields cannot replace the live status.
 */
const live = (own: Partial<SportEventResponse>, score: string, stage: string, status: Partial<LiveStatusResponse>) =>
  liveEventResponse({ ...own, liveStatus: { score, stage, createAt, ...status } })

/**
 * The clock counts up unless told otherwise; the hockey match below passes the reverse direction.
 */
const clock = (minutes: number, seconds: number, timeDirection = BetlineTimeDirection.Direct) => ({
  fullProgress: { time: { minutes, seconds }, timeDirection },
})

const settings = { useFullProgress: true, canUseZeroMargin: true }

/** `move` is added to one price and taken from another. */
export function storyLine(move = 0) {
  // Used once for a host and once for a guest, so both places are tried with a long name.
  const longName = 'Объединённая академия Восточного побережья'
  // A closed event with a gap in its first column. Its progress is a text, not a clock.
  const locked = { ...match(3, 'Метеор - Заречье', north, [winner(0, 21, 1.01)]), open: false }
  const zeroMargin = { hasMarketWithZeroMargin: true }
  // The ids stay the same for every `move`, so another call gives the same events with new prices:
  // with 0.1, event 1 goes from 1.45 to 1.55 and event 2 from 3.05 to 2.95. Events 8 and 9 both
  // have no markets in the row, but 8 still counts 14 of them and 9 counts none.
  const events = [
    live(
      match(1, 'Орбита - Северный ветер', north, [winner(1.45 + move, 4.1, 7.6), total]),
      '2:1',
      '2-й тайм',
      clock(67, 14),
    ),
    live(
      match(2, `${longName} - Полюс`, north, [winner(2.15, 3.05 - move, 3.8), total]),
      '0:0',
      '1-й тайм',
      clock(12, 3),
    ),
    live(locked, '1:3', 'Дополнительное время', { progress: "89+4'" }),
    eventResponse({ ...match(4, 'Альтаир - Горизонт', coast, [winner(2.64, 3.2, 2.71), total]), ...zeroMargin }),
    eventResponse(match(5, `Вестхавен - ${longName}`, coast, [twoWay(1.92, 4.05)])),
    outrightEventResponse({ id: 6, league: coast, name: 'Кубок побережья - Победитель', runnersCount: 16 }),
    live(match(7, 'Корнеева А. - Линдквист М.', tennis, [twoWay(1.28, 3.55)]), '1*:0', '2-й сет', {
      setScores: '6:4;4:3',
      progress: '40:15',
    }),
    live(match(8, 'Савельева К. / Ордынцева П. - Ким Х. / Вальтер Д.', tennis, []), '0:1', '2-й сет', {
      setScores: '3:6;2:2',
      progress: '0:30',
    }),
    eventResponse({ ...match(9, 'Орлова Д. - Нильсен Э.', tennis, []), marketsCount: 0 }),
    live(
      match(10, 'Ледяной мыс - Сапфир', hockey, [twoWay(1.8, 2)]),
      '3:3',
      '3-й период',
      clock(4, 30, BetlineTimeDirection.Reverse),
    ),
    eventResponse(match(11, 'Буран - Торос', hockey, [winner(2.35, 3.9, 2.6)])),
    eventResponse(match(12, 'Night Owls - Polar Five', cyber, [twoWay(1.5, 2.5)])),
  ]
  return treeOf(events, settings)
}

/**
 * The league number is the root of the index, rounded down: with a count of 9, league 100 gets
 * index 0, league 101 gets 1 to 3 and league 102 gets 4 to 8, which makes 1, 3 and 5 events.
 */
export function longStoryLine(count: number) {
  const events = Array.from({ length: count }, (_, index) => {
    // Leagues grow from one event to some sixty.
    const leagueId = 100 + Math.floor(Math.sqrt(index))
    // Region and sport are those of `north`, so the whole list belongs to one sport.
    const own = { ...north, id: leagueId, name: `Лига ${leagueId}` }
    return live(match(100 + index, `Орбита ${index} - Полюс`, own, [winner(2, 3, 4)]), '0:0', '1-й тайм', clock(5, 0))
  })
  return treeOf(events, settings)
}

/** What a page of the application gives its rows. */
export function provideStoryPage(): void {
  // Events and leagues share the set, so the kind is part of the entry: `event 1` and `league 1`
  // are two different stars. As the set is reactive, a toggle updates whatever has asked it.
  const stars = shallowReactive(new Set(['event 1', 'league 1']))
  async function toggle(star: string) {
    if (!stars.delete(star)) stars.add(star)
  }

  // The rows can resolve the event route by its name, and following it leads back to the root.
  useRouter().addRoute({
    name: RouteName.SPORT_EVENT_DETAILS,
    path: '/bets/:sportFamily/:regionUrlName/:leagueUrlName/:id-:urlName',
    redirect: '/',
  })
  provideSportEventsSettings()

  const keys = FavoriteSportEventInjectionKey
  provide<IsFavoriteEvent>(keys.IsFavoriteEvent, ({ id }) => stars.has(`event ${id}`))
  provide(keys.CanFavoriteEvent, () => true)
  provide<ChangeFavoriteState>(keys.ChangeFavoriteState, ({ id }) => toggle(`event ${id}`))
  // The id is compared as a string here, although the events above are written with numbers.
  provide<IsStreamAvailable>(keys.IsStreamAvailable, ({ id }) => id === '1')
  // `leagueId` is a ref and is read inside the functions, so the star follows when a row is given
  // another league.
  provide<UseFavoriteLeague>(keys.UseFavoriteLeague, ({ leagueId }) => ({
    isFavorite: computed(() => stars.has(`league ${leagueId.value}`)),
    isOnlyPending: computed(() => false),
    toggleLeagueFavoriteState: () => toggle(`league ${leagueId.value}`),
  }))
}
