import { getNativeAppConfig } from '@/device/plugins'
import { toHttpsOrigin } from './domainRecords'

let verifiedOrigin: string | undefined

/** The domain in force is a secure one and has answered as our back end does. Only then may a saved login go there. */
export function isActiveDomainVerified(): boolean {
  return verifiedOrigin !== undefined && verifiedOrigin === toHttpsOrigin(getNativeAppConfig().appOrigin)
}

export function setVerifiedDomain(domain: string): void {
  verifiedOrigin = toHttpsOrigin(domain)
}
