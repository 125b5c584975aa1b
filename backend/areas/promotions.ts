/*
 * Lists promotions, tells their details and leader boards, and carries out what a customer can do
 * with them: join, exchange, confirm a campaign or rate. The stored promotion is shared by
 * everybody; what depends on the visitor, such as the button, participation, place and votes, is
 * worked out anew for each answer. Reading handlers take the customer from the session, where
 * there may be none, so visitors who are not logged in are answered too. Actions check the current
 * state again before changing anything.
 */
import type {
  GetPromotionsRequest,
  LeaderBoardPlace,
  LeaderBoardWinnersRequest,
  PromotionRating,
  PromotionRequest,
  RatePromotionRequest,
  SetParticipationRequest,
  UpdatePromotionRequest,
} from '@/api'
import { Refusal, type Area, type Call } from '../area.ts'
import { confirmCampaign } from '../bonuses/campaigns.ts'
import {
  buttonOf,
  exchange,
  join,
  promotionsOf,
  ratingsOf,
  sportBonusOf,
  standingOf,
  takesPart,
  type Promotion,
} from '../bonuses/promotions.ts'
import type { Picture } from '../demo.ts'

/**
 * The parts of the demonstration data read here directly; the promotions themselves come through
 * promotionsOf.
 */
interface PromotionsFile {
  categories: { id: string; children?: { id: string }[] }[]
  bonusWallet: { picture: Picture }
  leaderBoards: { id: string; winners: LeaderBoardPlace[] }[]
}

/** Of everybody who has joined a race. */
const ownPlace = 14

/** What the demonstration data leave out where a promotion has none. */
const blank = {
  nativeScriptDescriptionKey: null,
  metaDescription: null,
  participationType: null,
  howToUseBonusWidget: null,
  leaderBoardDatesDescription: null,
  bonusTitle: null,
  bonusItems: null,
  howWorksTitle: null,
  howWorksItems: null,
  termsOfActions: null,
  code: null,
  leaderBoardSize: 0,
  startDateNumber: null,
  endDateNumber: null,
  socialLinks: [],
  tournaments: [],
  isArchived: false,
  isNew: false,
  isNT: false,
}

export default {
  queries: {
    'promotions.getPromotions': (call: Call<GetPromotionsRequest>) => ({
      promotions: promotionsOf(call.world)
        .filter((promotion) => isAskedFor(call, promotion))
        .map((promotion) => describe(call, promotion)),
      result: 'OK',
    }),

    'promotions.getPromotion': (call: Call<PromotionRequest>) => {
      const promotion = describe(call, findPromotion(call))
      return { promotion, isCustomerParticipating: promotion.isCustomerParticipating, result: 'OK' }
    },

    'promotions.getBonusWalletPromotion': ({ demo }: Call) => {
      const { bonusWallet } = demo<PromotionsFile>('promotions')
      // Later spreads win: blank fills the gaps, the stored wallet promotion overrides it, and the
      // banner fields are derived from its picture.
      const promotion = { ...blank, ...bonusWallet, ...banners(bonusWallet.picture) }
      return { promotion, isCustomerParticipating: false, result: 'OK' }
    },

    'promotions.getLeaderBoard': (call: Call<LeaderBoardWinnersRequest>) => {
      const { page } = call.input
      const pageSize = call.input.pageSize ?? 6
      const { rows, customerPosition } = readBoard(call)
      // Pages count from 1. With 14 rows and a page size of 6, page 2 ends at 12 and shows rows 7
      // to 12, with nextPage 3; page 3 ends at 18, shows the last two and gives nextPage 0,
      // meaning no more.
      const end = page * pageSize
      return {
        winners: rows.slice(end - pageSize, end),
        page,
        nextPage: end < rows.length ? page + 1 : 0,
        customerPosition,
      }
    },
  },

  mutations: {
    'promotions.updatePromotion': (call: Call<UpdatePromotionRequest>) => {
      const { customer, input, world } = call
      const promotion = findPromotion(call)
      // The button is worked out again here, so a client with an outdated page cannot take an
      // action that is no longer on offer.
      const isOffered = buttonOf(world, customer, promotion)?.buttonType === input.buttonType
      // Some promotions show the button before they start but block it; for those, joining is
      // refused until the start time.
      const isTooEarly = promotion.isBlockParticipationButton && world.now() < promotion.startDateNumber

      if (isOffered && input.buttonType === 'PARTICIPATE' && !isTooEarly) join(world, customer, promotion)
      else if (isOffered && input.buttonType === 'EXCHANGE') exchange(world, customer, promotion)
      else
        throw new Refusal('ACTION_UNAVAILABLE', { ru: 'Это действие сейчас недоступно', en: 'This cannot be done now' })
      // Asked for once more, because joining or exchanging may have changed which button the
      // customer gets next.
      return call.say({ actionButton: buttonOf(world, customer, promotion) })
    },

    'promotions.setParticipation': ({ customer, input, world }: Call<SetParticipationRequest>) => ({
      confirmed: confirmCampaign(world, customer, Number(input.actionId)),
    }),

    'promotions.rate': ({ customer, input, world }: Call<RatePromotionRequest>) => {
      // The request names the promotion by id, but ratings are filed under actionUrl, which
      // describe uses to count them.
      const promotion = promotionsOf(world).find(({ id }) => id === input.id)
      if (!promotion || promotion.isArchived) return { result: 'ERROR' }
      // A missing rating is stored as null and so withdraws an earlier vote: describe counts
      // POSITIVE and NEGATIVE alone.
      ratingsOf(customer).set(promotion.actionUrl, input.rating ?? null)
      return { result: 'OK' }
    },
  },
} satisfies Area

function findPromotion({ input, world }: Call<{ actionUrl: string }>): Promotion {
  const promotion = promotionsOf(world).find(({ actionUrl }) => actionUrl === input.actionUrl)
  if (!promotion) throw new Refusal('NO_SUCH_PROMOTION', { ru: 'Такой акции нет', en: 'There is no such promotion' })
  return promotion
}

/**
 * Decides whether a promotion belongs in the requested list. The two CUSTOMER cases go by the
 * visitor's standing, not by the archive flag, so an archived promotion can appear in them.
 */
function isAskedFor({ demo, input, session, world }: Call<GetPromotionsRequest>, promotion: Promotion): boolean {
  switch (input.categoryType) {
    case 'ALL':
      return !promotion.isArchived
    case 'ARCHIVED':
      return promotion.isArchived
    case 'CUSTOMER':
      return takesPart(standingOf(world, session.customer, promotion))
    case 'CUSTOMER_ARCHIVED':
      return standingOf(world, session.customer, promotion) === 'finished'
    case 'BONUS_WALLET':
      return !promotion.isArchived && promotion.sportBonus !== undefined
    default: {
      const { children = [] } =
        demo<PromotionsFile>('promotions').categories.find(({ id }) => id === input.categoryId) ?? {}
      // A category includes its direct children but nothing deeper. An unknown category has no
      // children and matches only promotions that carry its own id.
      return [input.categoryId, ...children.map(({ id }) => id)].includes(promotion.categoryId)
    }
  }
}

/**
 * Clients read the banner under four names; all of them are filled from the one picture.
 */
function banners(picture: Picture) {
  return { bannerUrl: picture.src, shortBannerUrl: picture.src, bannerImage: picture, shortBannerImage: picture }
}

/** All that lists and details tell of a promotion, for whoever asks. */
function describe(call: Call, promotion: Promotion) {
  const { world } = call
  const { customer } = call.session
  const isCustomerParticipating = takesPart(standingOf(world, customer, promotion))
  // Counts the votes of customers at the moment of asking, going through all customers for each
  // rating and promotion.
  const count = (rating: PromotionRating) =>
    world.customers.all.filter((one) => ratingsOf(one).get(promotion.actionUrl) === rating).length

  // The button and the bonus are computed from the raw promotion and go through say together with
  // it.
  const said = call.say<{ picture: Picture }>({
    ...promotion,
    actionButton: buttonOf(world, customer, promotion),
    sportBonus: sportBonusOf(world, customer, promotion),
  })
  // Order matters: blank gives way to the promotion's own fields, and the visitor's values come
  // last. With 120 stored likes and two customers voting POSITIVE, likes is 122. The stored number
  // itself is not changed, so votes are not added twice.
  return {
    ...blank,
    ...said,
    ...banners(said.picture),
    isCustomerParticipating,
    position: isCustomerParticipating && promotion.leaderBoardSize > 0 ? ownPlace : 0,
    likes: promotion.likes + count('POSITIVE'),
    dislikes: promotion.dislikes + count('NEGATIVE'),
    customerRating: (customer && ratingsOf(customer).get(promotion.actionUrl)) ?? null,
  }
}

/**
 * Puts the customer into the board in place of the demonstration row at ownPlace, so the number of
 * rows stays the same.
 */
function readBoard(call: Call<LeaderBoardWinnersRequest>) {
  const { demo, input, world } = call
  const { customer } = call.session
  // A tournament's own board goes before that of the promotion. A board that is not found gives no
  // rows and no position.
  const boardId = String(input.tournamentId ?? input.actionUrl)
  const rows = demo<PromotionsFile>('promotions').leaderBoards.find(({ id }) => id === boardId)?.winners ?? []
  const replaced = rows.find(({ place }) => place === ownPlace)
  // The promotion is looked up last, so a visitor who is not logged in, or a board without that
  // place, gets the rows even when findPromotion would refuse.
  if (!customer || !replaced || !takesPart(standingOf(world, customer, findPromotion(call)))) {
    return { rows, customerPosition: null }
  }

  // No login leaves the server whole.
  const login = `${customer.login.slice(0, 2)}•••${customer.login.slice(-2)}`
  // A copy, since the demonstration row is not to be altered for other visitors. The login
  // "dragonfly" becomes "dr•••ly", and an empty nickname falls back to it.
  const own = { ...replaced, login, name: customer.data['nickname'] || login }
  return { rows: rows.map((row) => (row === replaced ? own : row)), customerPosition: own }
}
