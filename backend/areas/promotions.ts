import type { GetPromotionsRequest, SetParticipationRequest } from '@/api'
import type { Area, Call } from '../area.ts'
import { confirmCampaign } from '../bonuses/campaigns.ts'
import type { Picture } from '../demo.ts'

interface Promotion {
  categoryId: string
  isArchived: boolean
  picture: Picture
}

function belongsTo({ categoryType, categoryId }: GetPromotionsRequest, promotion: Promotion): boolean {
  if (categoryType === 'ARCHIVED') return promotion.isArchived
  return !promotion.isArchived && (categoryType === 'ALL' || promotion.categoryId === categoryId)
}

function withBanners({ picture, ...promotion }: Promotion) {
  return {
    nativeScriptDescriptionKey: null,
    isCustomerParticipating: false,
    isNT: false,
    customerRating: null,
    ...promotion,
    bannerUrl: picture.src,
    shortBannerUrl: picture.src,
    bannerImage: picture,
    shortBannerImage: picture,
  }
}

export default {
  queries: {
    'promotions.getPromotions': ({ demo, input }: Call<GetPromotionsRequest>) => {
      const { promotions } = demo<{ promotions: Promotion[] }>('promotions')
      return {
        promotions: promotions.filter((promotion) => belongsTo(input, promotion)).map(withBanners),
        result: 'OK',
      }
    },
  },
  mutations: {
    'promotions.setParticipation': ({ customer, input, world }: Call<SetParticipationRequest>) => ({
      confirmed: confirmCampaign(world, customer, Number(input.actionId)),
    }),
  },
} satisfies Area
