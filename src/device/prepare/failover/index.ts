export { splitList, toHttpsOrigin, type DomainRecord } from './domainRecords'
export { isDomainUpdated, setDomainUpdated } from './domainUpdated'
export {
  addReserveDomains,
  checkDomain,
  chooseBackup,
  chooseDomainAtStart,
  handleDomainUpdates,
  isActiveDomainVerified,
  readKnownDomains,
} from './failover'
