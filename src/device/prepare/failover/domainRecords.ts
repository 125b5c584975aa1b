/** A domain that can stand in for the back end. Its scheme is a letter that tells where we know it from. */
export interface DomainRecord {
  /** An HTTPS origin. */
  domain: string
  scheme: string
}

export const DomainScheme = {
  DEFAULT: 'd',
  /** From the site configuration. */
  RESERVE: 'm',
  PERSONAL: 'p',
} as const

/** The later a letter stands in the build's list, the better its domains; -1 for those that may not be used. */
export function priorityOf(scheme: string, allowedSchemes: string): number {
  return splitList(allowedSchemes).indexOf(scheme)
}

/** The records that may be used, the best first. */
export function rankDomains(records: readonly DomainRecord[], allowedSchemes: string): DomainRecord[] {
  const priority = ({ scheme }: DomainRecord) => priorityOf(scheme, allowedSchemes)
  return records.filter((record) => priority(record) >= 0).sort((one, other) => priority(other) - priority(one))
}

/** Undefined for anything that is not the bare origin of a secure server. */
export function toHttpsOrigin(value: unknown): string | undefined {
  if (typeof value !== 'string') return undefined
  const origin = value.trim().replace(/\/$/, '')
  try {
    const url = new URL(origin)
    return url.protocol === 'https:' && url.origin === origin.toLowerCase() ? url.origin : undefined
  } catch {
    return undefined
  }
}

export function splitList(text: string): string[] {
  return [...new Set(text.split(',').map((part) => part.trim()))].filter(Boolean)
}
