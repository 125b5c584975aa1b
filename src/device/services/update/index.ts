export { offerUpdates, type UpdateDialogs } from './offerUpdates'
export type { ApkUpdate } from './findUpdate'
