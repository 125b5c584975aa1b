export { getHomeModule, useHomeModule, type HomeContext } from './home.module'
export { resolvePrematchSportPageLink } from './pageLinks'
