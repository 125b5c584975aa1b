export { AsyncMainBannerSectionRouteComponent } from './banners/AsyncMainBannerSectionRouteComponent'
export { useBannersStore } from './banners/banners.store'
export { BannerCategory, BannerLocation } from './banners/enums'
export { useCmsStore, type SpintaxRequest } from './cms/cms.store'
