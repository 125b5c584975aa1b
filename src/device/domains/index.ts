// Domains change before any store exists, so the work is done beside the phone's preparation.
export {
  handleDomainUpdates,
  isActiveDomainVerified,
  isDomainUpdated,
  setDomainUpdated,
} from '@/device/prepare/failover'
export { keepReserveDomains, reportDomains } from './watchDomains'
