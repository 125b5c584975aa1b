const loopback = /^(localhost|127(\.\d+){3}|\[::1\])$/

/** For whole addresses that logins and passwords are sent to: over an encrypted connection, or to this very machine. */
export function isSecureAddress(address: string): boolean {
  try {
    const { protocol, hostname } = new URL(address)
    return protocol === 'https:' || (protocol === 'http:' && loopback.test(hostname))
  } catch {
    return false
  }
}
