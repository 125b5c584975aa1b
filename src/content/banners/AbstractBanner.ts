import type { Banner, BannerGroup } from '@/api'
import type { BannerType } from '@/ui-kit/enums'

/** What the section tells each of the components that show a group. */
export interface AbstractBanner {
  /** With the banners for this place alone. */
  bannerGroup: BannerGroup
  bannerType: BannerType
  aspectRatio: number
  isBigHeight?: boolean | undefined
}

export interface BannerClick {
  /** The link's target. */
  path: string | undefined
  banner: Banner
}

export interface BannerGroupEvents {
  'banner-item-click': [click: BannerClick]
}
