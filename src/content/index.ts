export { AsyncMainBannerSectionRouteComponent } from './banners/AsyncMainBannerSectionRouteComponent'
export { useBannersStore } from './banners/banners.store'
export { BannerCategory, BannerLocation } from './banners/enums'
export { useCmsStore } from './cms/cms.store'
