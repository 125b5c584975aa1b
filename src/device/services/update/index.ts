export { offerUpdates, type UpdateDialogs } from './offerUpdates'
