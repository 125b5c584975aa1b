export { default as MainBannerSection } from './banners/MainBannerSection.vue'
export { useBannersStore } from './banners/banners.store'
export { BannerCategory, BannerLocation } from './banners/enums'
export { useCmsStore } from './cms/cms.store'
