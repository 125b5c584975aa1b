import { findOwnPage } from '@/device/links'
import type { PushData } from '@/device/plugins'

/** The page that a push leads to; "" when it leads to none of the application's. */
export function findPushPath(push: PushData, now: number): string {
  const address = text(isExpired(push, now) ? push['expiredUri'] : push['redirectUri'])
  const page = findOwnPage(address)
  if (page !== undefined) return page
  // With two slashes it would be the URL of another host.
  return /^\/(?!\/)/.test(address) ? address : ''
}

function isExpired({ sentTime, ttl }: PushData, now: number): boolean {
  const seconds = Number(ttl)
  return sentTime !== undefined && ttl !== undefined && Number.isFinite(seconds) && sentTime + seconds * 1000 < now
}

export function text(value: unknown): string {
  return typeof value === 'string' ? value : ''
}
