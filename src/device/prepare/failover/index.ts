export { splitList, toHttpsOrigin, type DomainRecord } from './domainRecords'
export { domainStorage } from './domainStorage'
export { isDomainUpdated, setDomainUpdated } from './domainUpdated'
export {
  addReserveDomains,
  checkDomain,
  chooseDomainAtStart,
  handleDomainUpdates,
  isActiveDomainVerified,
} from './failover'
