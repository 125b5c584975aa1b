import { getAppHeaders, RestClient, type RestRequestOptions } from '@/api/client'
import { isPrerendering } from '@/core/env'
import { isArrayOfStrings, isBoolean, isString, isValidObject } from '@/core/guards'
import { useRootStore } from '@/core/app/stores/root'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { localStorageManager } from '@/core/storage'
import { isSecureAddress } from '@/core/utils/text'
import { defineStore } from 'pinia'
import { computed, shallowRef, watch } from 'vue'
import { useDeviceCustomerStore } from '../state/deviceCustomerLogin'

interface SavedLogins {
  cookiesOk: boolean
  usernames: readonly string[]
}
const nothing: SavedLogins = { cookiesOk: false, usernames: [] }

interface CasLogin {
  username: string
  ticket: string
}

// Silent, since the guards would print the answers, which hold logins and tickets.
const isSavedLogins = (answer: unknown): answer is SavedLogins =>
  isValidObject(answer, { cookiesOk: isBoolean, usernames: isArrayOfStrings }, { silent: true })
const isCasLogin = (answer: unknown): answer is CasLogin =>
  isValidObject(answer, { username: isString, ticket: isString }, { silent: true })

/** The login of the last ticket, as the customer has typed it and as the server writes it. */
const namesKey = 'ssoLoginNames'
const readNames = (): readonly string[] => localStorageManager.getItem(namesKey)?.split('\n') ?? []

/** Logins and passwords go there. */
export function toSsoAddress(address: string): string | undefined {
  return isSecureAddress(address) ? address.replace(/\/*$/, '/') : undefined
}

function createClient(): RestClient {
  const sent = ['X-APP-PLATFORM', 'X-APP-LAYOUT', 'X-APP-OS', 'X-APP-STORE']
  const headers = Object.entries(getAppHeaders()).filter(([name]) => sent.includes(name))
  return new RestClient({ origin: '', method: 'GET', headers: Object.fromEntries(headers) })
}

/** The single sign-on server keeps logins whose passwords the customer has saved there. */
export const useCasAuthStore = defineStore('cas-auth', () => {
  const siteConfig = useSiteConfigStore()
  const root = useRootStore()
  let client: RestClient | undefined

  const server = computed(() => (siteConfig.isCasAuthEnabled ? toSsoAddress(root.ssoServerUrl) : undefined))
  const held = shallowRef<SavedLogins>(nothing)
  /** It may be switched off while the application runs: then nobody can log in by what it once said. */
  const known = computed(() => (server.value ? held.value : nothing))
  const names = shallowRef(readNames())
  const namesOf = (username: string) => (names.value.includes(username) ? names.value : [username])
  const lastCustomer = useDeviceCustomerStore()
  /** Any other saved login would open somebody else's account with one tap. */
  const isOwn = (username: string) => lastCustomer.login === null || namesOf(lastCustomer.login).includes(username)
  const usernames = computed(() => known.value.usernames.filter(isOwn))
  const isCookiesOk = computed(() => known.value.cookiesOk)
  const ticket = shallowRef('')

  function request<Answer>(path: string, options: Omit<RestRequestOptions<Answer>, 'endpoint'>): Promise<Answer> {
    client ??= createClient()
    return client.request({ ...options, endpoint: `${server.value}${path}`, silent: true })
  }

  /** Never fails: without the list the customer types their login. */
  async function getSavedLogins(): Promise<void> {
    if (!server.value || isPrerendering()) return
    try {
      held.value = await request('rest/auth/saved-passwords/', {
        id: 'cas-api/get-saved-logins',
        guard: isSavedLogins,
      })
    } catch {
      // What was known stays.
    }
  }

  /** Without a password the server takes the one that it has saved. */
  async function loginCas({ username, password }: { username: string; password?: string }): Promise<void> {
    if (!server.value) return
    const proof: Record<string, string> = password ? { password } : { 'saved-password': 'true' }
    const answer = await request('rest/auth/login/', {
      id: 'cas-api/login-cas',
      method: 'POST',
      data: new URLSearchParams({ username, ...proof }),
      guard: isCasLogin,
    })
    ticket.value = answer.ticket
    names.value = [username, answer.username]
    localStorageManager.setItem(namesKey, names.value.join('\n'))
  }

  /** Never fails: a login that could not be deleted is offered again. */
  async function deleteSavedLogins({ username }: { username: string }): Promise<void> {
    if (!server.value) return
    try {
      await request('rest/auth/saved-passwords/delete', {
        id: 'cas-api/delete-saved-logins',
        method: 'POST',
        data: new URLSearchParams({ username }),
        guard: isSavedLogins,
      })
      const deleted = namesOf(username)
      held.value = { ...held.value, usernames: held.value.usernames.filter((saved) => !deleted.includes(saved)) }
    } catch {
      // As above.
    }
  }

  /** What cannot be deleted now is not offered either. */
  async function forgetOthers(): Promise<void> {
    await getSavedLogins()
    const others = held.value.usernames.filter((username) => !isOwn(username))
    await Promise.all(others.map((username) => deleteSavedLogins({ username })))
  }
  watch(() => lastCustomer.login, forgetOthers)

  return {
    usernames,
    isCookiesOk,
    isSaved: (username: string) =>
      isCookiesOk.value && usernames.value.some((saved) => namesOf(username).includes(saved)),
    ticket,
    getSavedLogins,
    loginCas,
    deleteSavedLogins,
  }
})
