// Domains change before any store exists, so the work is done beside the phone's preparation.
export {
  chooseBackup,
  isActiveDomainVerified,
  isDomainUpdated,
  readKnownDomains,
  setDomainUpdated,
  type DomainRecord,
} from '@/device/prepare/failover'
export { handleDomainUpdates } from './handleDomainUpdates'
export { keepReserveDomains, reportDomains } from './watchDomains'
