export { useSiteConfigStore } from './siteConfig.store'
