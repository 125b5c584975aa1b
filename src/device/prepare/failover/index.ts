export { splitList, toHttpsOrigin, type DomainRecord } from './domainRecords'
export { isDomainUpdated, setDomainUpdated } from './domainUpdated'
export {
  checkDomain,
  chooseBackup,
  chooseDomainAtStart,
  handleDomainUpdates,
  isActiveDomainVerified,
  readKnownDomains,
  setReserveDomains,
} from './failover'
