export { connectPhoneApp, type PhoneAppNeighbours, type PushState } from './neighbours'
export { openWebSiteWhenBlocked } from './openWebSiteWhenBlocked'
export { usePhoneAppStore } from './phoneApp.store'
