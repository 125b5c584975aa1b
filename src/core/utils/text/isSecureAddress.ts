const loopback = /^(localhost|127(\.\d+){3}|\[::1\])$/

/** For absolute URLs that logins and passwords are sent to: true for https, and for http on this very machine. */
export function isSecureAddress(address: string): boolean {
  try {
    const { protocol, hostname } = new URL(address)
    return protocol === 'https:' || (protocol === 'http:' && loopback.test(hostname))
  } catch {
    return false
  }
}
