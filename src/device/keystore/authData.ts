import { logger } from '@/core/logging'
import { keyStore } from './keyStore'

export interface AuthData {
  login: string
  password: string
}

const nothing: Readonly<AuthData> = Object.freeze({ login: '', password: '' })
/** The saved login as the last write left it; read from the key store once. */
let held: Promise<Readonly<AuthData>> | undefined

/** Both strings are empty when no login is saved. Never fails. */
export async function getAuthData(): Promise<AuthData> {
  const reading = (held ??= readAuthData())
  try {
    const saved = await reading
    // What was saved while the store was read is newer: taken for the old one, it would be removed with it.
    return held === undefined || held === reading ? { ...saved } : await getAuthData()
  } catch (error) {
    // The next caller tries again: the store may only have been busy.
    if (held === reading) held = undefined
    warn('read the saved login')(error)
    return { ...nothing }
  }
}

export function setAuthData({ login, password }: AuthData): void {
  held = Promise.resolve({ login, password })
  keyStore.set('authData', JSON.stringify({ login, password })).catch(warn('save the login'))
}

/** The login by finger goes too: the phone released this login by it. */
export function removeAuthData(): void {
  held = Promise.resolve(nothing)
  for (const key of ['authData', 'biometricAuthToken'] as const) keyStore.remove(key).catch(warn('remove the login'))
}

/** Another tab of the browser has changed what the store holds. */
export function readAuthDataAnew(): void {
  held = undefined
}

/** For a login under this name: what somebody else has saved must not open their account to the newcomer. */
export async function removeAuthDataOfOthers(login: string): Promise<void> {
  const saved = await getAuthData()
  if (saved.login !== login) removeAuthData()
}

export async function updateAuthPassword(password: string): Promise<void> {
  const { login } = await getAuthData()
  if (login) setAuthData({ login, password })
}

async function readAuthData(): Promise<Readonly<AuthData>> {
  const { login, password } = JSON.parse((await keyStore.get('authData')) ?? '{}') as Partial<AuthData>
  return typeof login === 'string' && typeof password === 'string' ? { login, password } : nothing
}

function warn(what: string): (error: unknown) => void {
  // A parser's message quotes the text it could not read, here a password.
  return (error) =>
    logger.warn(`[KeyStore]: Failed to ${what}`, { name: error instanceof Error ? error.name : 'plug-in' })
}
