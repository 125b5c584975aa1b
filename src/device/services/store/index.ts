export { providePhoneNeighbours } from './neighbours'
export { openWebSiteWhenBlocked } from './openWebSiteWhenBlocked'
export { usePhoneAppStore } from './phoneApp.store'
export { useNextPage } from './useNextPage'
