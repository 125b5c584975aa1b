export { BannerCategory, BannerLocation, useBannersStore } from './banners/banners.store'
export { useCmsStore, type SpintaxRequest } from './cms/cms.store'
