import { expect, it, vi } from 'vitest'
import { logger } from '@/core/logging'
import { getNativeAppConfig } from '@/device/plugins'
import { appOrigin, standInPhone } from '@/device/testing/standInPhone'
import { isActiveDomainVerified } from './activeDomain'
import { chooseDomainAtStart, retryOrChangeDomain } from './chooseDomainAtStart'
import { toHttpsOrigin, type DomainRecord } from './domainRecords'
import type { DomainStorage } from './domainStorage'
import { isDomainUpdated, setDomainUpdated } from './domainUpdated'
import { handleDomainUpdates, setReserveDomains } from './failover'

const reserve = 'https://m.test'
const personal = 'https://p.test'
const storageAddress = 'https://lists.test'

function memoryStorage(domains: DomainRecord[] = [], active?: string) {
  const held = {
    domains: new Map(domains.map((record) => [record.domain, record])),
    active,
    choice: undefined as boolean | undefined,
  }
  const storage: DomainStorage = {
    readActive: async () => held.active,
    saveActive: async (origin) => void (held.active = origin),
    readChoice: async () => held.choice,
    saveChoice: async (isEnabled) => void (held.choice = isEnabled),
    readDomains: async () => [...held.domains.values()],
    saveDomain: async (record) => void held.domains.set(record.domain, record),
    removeDomain: async (domain) => void held.domains.delete(domain),
  }
  return { held, storage }
}

const outcomeOf = ({ active }: { active: string | undefined }) => ({
  isUpdated: isDomainUpdated(),
  isVerified: isActiveDomainVerified(),
  active,
})

/** A start of the application while only these domains answer. */
function startWith({
  alive,
  isEnabled = true,
  lists = {},
  listKinds = ['c'],
}: {
  alive: string[]
  isEnabled?: boolean
  lists?: Record<string, string>
  listKinds?: string[]
}) {
  vi.spyOn(logger, 'info').mockImplementation(() => {})
  const asked: string[] = []
  const get = async (url: string) => {
    asked.push(url)
    if (url in lists) return { status: 200, body: lists[url]! }
    // A provider answers for a blocked site with a page of its own.
    return {
      status: 200,
      body: alive.includes(url.replace('/api-2/time', '')) ? '1700000000000' : '<html>Blocked</html>',
    }
  }
  standInPhone(
    { http: { get, setRequestTimeout() {} } },
    {
      backup: {
        isEnabled,
        domainBackupSchemes: 'd,m,c,p',
        storage: `${storageAddress}, ${storageAddress}`,
        listKinds,
      },
    },
  )
  return asked
}

it('stays with the built domain while it is switched off, whatever is stored', async () => {
  const asked = startWith({ alive: [reserve], isEnabled: false })
  const { storage } = memoryStorage([{ domain: reserve, scheme: 'm' }], reserve)
  await chooseDomainAtStart({ storage })
  await setReserveDomains([personal], storage)
  await handleDomainUpdates({ personalDomain: personal }, storage)
  expect(getNativeAppConfig().appOrigin).toBe(appOrigin)
  expect(asked).toEqual([])
  expect(isActiveDomainVerified()).toBe(false)
})

it('takes a domain that answers once the active one is dead, and keeps it at the next start', async () => {
  const { storage, held } = memoryStorage([
    { domain: reserve, scheme: 'm' },
    { domain: 'https://unlisted.test', scheme: 'x' },
  ])
  startWith({ alive: [reserve, 'https://unlisted.test'] })
  await chooseDomainAtStart({ storage })
  expect(getNativeAppConfig().appOrigin).toBe(reserve)
  expect(outcomeOf(held)).toEqual({ isUpdated: true, isVerified: true, active: reserve })

  setDomainUpdated(false)
  startWith({ alive: [reserve] })
  await chooseDomainAtStart({ storage })
  expect(getNativeAppConfig().appOrigin).toBe(reserve)
  expect(isDomainUpdated()).toBe(false)
})

it('prefers the domain whose kind stands later in the build’s list', async () => {
  const { storage } = memoryStorage([
    { domain: personal, scheme: 'p' },
    { domain: reserve, scheme: 'm' },
  ])
  startWith({ alive: [reserve, personal] })
  await chooseDomainAtStart({ storage })
  expect(getNativeAppConfig().appOrigin).toBe(personal)
})

it('reads the backup lists only when no known domain answers, and takes secure origins from them', async () => {
  const listed = 'https://c.test'
  const lists = { [`${storageAddress}/prod/rorado-rustore-default.c`]: JSON.stringify(['http://evil.test', 7, listed]) }
  const { storage } = memoryStorage()
  const asked = startWith({ alive: [listed, 'http://evil.test'], lists })
  await chooseDomainAtStart({ storage })
  expect(getNativeAppConfig().appOrigin).toBe(listed)
  expect(asked.filter((url) => url.startsWith(storageAddress))).toHaveLength(1)
  expect(asked).not.toContain('http://evil.test/api-2/time')

  const next = startWith({ alive: [listed], lists })
  await chooseDomainAtStart({ storage })
  expect(next).toEqual([`${listed}/api-2/time`])
})

it('asks and keeps only a few of a long backup list', async () => {
  const listed = Array.from({ length: 500 }, (_, index) => `https://c${index}.test`)
  const lists = { [`${storageAddress}/prod/rorado-rustore-default.c`]: JSON.stringify(listed) }
  const { storage } = memoryStorage()
  const asked = startWith({ alive: ['https://c3.test'], lists })
  await chooseDomainAtStart({ storage })
  expect(asked.length).toBeLessThan(30)
  expect(await storage.readDomains()).toEqual([
    { domain: appOrigin, scheme: 'd' },
    { domain: 'https://c3.test', scheme: 'c' },
  ])
})

it('finds a living domain in one list behind another that is long and all dead', async () => {
  const dead = Array.from({ length: 500 }, (_, index) => `https://c${index}.test`)
  const listAt = (kind: string) => `${storageAddress}/prod/rorado-rustore-default.${kind}`
  startWith({
    alive: [reserve],
    listKinds: ['c', 'm'],
    lists: { [listAt('c')]: JSON.stringify(dead), [listAt('m')]: JSON.stringify([reserve]) },
  })
  await chooseDomainAtStart({ storage: memoryStorage().storage })
  expect(getNativeAppConfig().appOrigin).toBe(reserve)
})

it.each([
  { server: 'answers', alive: [appOrigin], isEnabled: true, does: 'retry' },
  { server: 'is silent', alive: [], isEnabled: true, does: 'start anew' },
  { server: 'is silent and no other may take over', alive: [], isEnabled: false, does: 'retry' },
])('a retry in a page, when the server $server: $does', async ({ alive, isEnabled, does }) => {
  startWith({ alive, isEnabled })
  const done: string[] = []
  await retryOrChangeDomain(
    () => done.push('retry'),
    () => done.push('start anew'),
  )
  expect(done).toEqual([does])
})

it('changes nothing when no domain answers', async () => {
  const { storage, held } = memoryStorage([{ domain: reserve, scheme: 'm' }])
  startWith({ alive: [] })
  await chooseDomainAtStart({ storage })
  expect(getNativeAppConfig().appOrigin).toBe(appOrigin)
  expect(outcomeOf(held)).toEqual({ isUpdated: false, isVerified: false, active: undefined })
})

it('keeps the domains that the server names, and forgets those that it has given up', async () => {
  startWith({ alive: [] })
  const { storage, held } = memoryStorage([
    { domain: 'https://given-up.test', scheme: 'm' },
    { domain: appOrigin, scheme: 'm' },
    { domain: personal, scheme: 'p' },
  ])
  await setReserveDomains([reserve, personal, 'http://insecure.test', reserve], storage)
  expect([...held.domains.values()]).toEqual([
    { domain: appOrigin, scheme: 'm' },
    { domain: personal, scheme: 'p' },
    { domain: reserve, scheme: 'm' },
  ])
})

it('follows the choice of a customer or developer over the build’s', async () => {
  const { storage, held } = memoryStorage([{ domain: reserve, scheme: 'm' }])
  held.choice = true
  startWith({ alive: [reserve], isEnabled: false })
  await chooseDomainAtStart({ storage })
  expect(getNativeAppConfig().appOrigin).toBe(reserve)
})

it.each([
  { what: 'a personal domain that answers', alive: [appOrigin, personal], personalDomain: personal, isTaken: true },
  { what: 'its bare name', alive: [appOrigin, personal], personalDomain: 'p.test', isTaken: true },
  { what: 'a dead one', alive: [appOrigin], personalDomain: personal, isTaken: false },
  { what: 'the active one', alive: [appOrigin], personalDomain: appOrigin, isTaken: false },
  { what: 'an insecure one', alive: [appOrigin, 'http://p.test'], personalDomain: 'http://p.test', isTaken: false },
])('the server names $what: the next start takes it: $isTaken', async ({ alive, personalDomain, isTaken }) => {
  const { storage, held } = memoryStorage([{ domain: 'https://earlier-customer.test', scheme: 'p' }])
  const asked = startWith({ alive })
  await handleDomainUpdates({ personalDomain }, storage)
  const questions = asked.length
  if (isTaken) await handleDomainUpdates({ personalDomain }, storage)
  expect(asked, 'it is checked once').toHaveLength(questions)
  expect(getNativeAppConfig().appOrigin, 'a payment may be under way').toBe(appOrigin)
  expect(outcomeOf(held)).toMatchObject({ isUpdated: isTaken, active: isTaken ? personal : undefined })

  startWith({ alive })
  await chooseDomainAtStart({ storage })
  expect(getNativeAppConfig().appOrigin).toBe(isTaken ? personal : appOrigin)
  expect(isDomainUpdated()).toBe(isTaken)
})

it('asks for no new login when the new domain cannot be kept', async () => {
  const { storage } = memoryStorage()
  startWith({ alive: [personal] })
  vi.spyOn(logger, 'warn').mockImplementation(() => {})
  const failing = { ...storage, saveActive: () => Promise.reject(new Error('full')) }
  await handleDomainUpdates({ personalDomain: personal }, failing)
  expect(isDomainUpdated()).toBe(false)
})

it.each([
  { value: 'https://a.test', origin: 'https://a.test' },
  { value: ' https://a.test:8443/ ', origin: 'https://a.test:8443' },
  { value: 'https://a.test/path', origin: undefined },
  { value: 'https://user@a.test', origin: undefined },
  { value: 'http://a.test', origin: undefined },
  { value: 'a.test', origin: undefined },
  { value: null, origin: undefined },
])('$value as a domain: $origin', ({ value, origin }) => {
  expect(toHttpsOrigin(value)).toBe(origin)
})
