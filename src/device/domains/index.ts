// Domains change before any store exists, so the work is done beside the phone's preparation.
export {
  chooseBackup,
  handleDomainUpdates,
  isActiveDomainVerified,
  isDomainUpdated,
  readKnownDomains,
  setDomainUpdated,
  type DomainRecord,
} from '@/device/prepare/failover'
export { keepReserveDomains, reportDomains } from './watchDomains'
