import type { DomainRecord } from './domainRecords'

export interface DomainStorage {
  readActive(): Promise<string | undefined>
  saveActive(origin: string): Promise<void>
  /** Whether the customer or a developer has switched the failover on or off by hand. */
  readChoice(): Promise<boolean | undefined>
  saveChoice(isEnabled: boolean): Promise<void>
  readDomains(): Promise<DomainRecord[]>
  /** Replaces an earlier record of the same domain. */
  saveDomain(record: DomainRecord): Promise<void>
  removeDomain(domain: string): Promise<void>
}

const databaseName = 'lc'
const databaseVersion = 2
/** Some web views never answer; the start goes on without the database then. */
const openingLimit = 3_000

let opening: Promise<IDBDatabase> | undefined

export const domainStorage: DomainStorage = {
  readActive: async () => asText(await ask('common', 'readonly', (store) => store.get('activeDomain'))),
  saveActive: (origin) => write('common', (store) => store.put(origin, 'activeDomain')),
  async readChoice() {
    const choice: unknown = await ask('common', 'readonly', (store) => store.get('isBackupEnabled'))
    return typeof choice === 'boolean' ? choice : undefined
  },
  saveChoice: (isEnabled) => write('common', (store) => store.put(isEnabled, 'isBackupEnabled')),
  async readDomains() {
    const records = await ask('domains', 'readonly', (store) => store.getAll())
    return records as DomainRecord[]
  },
  saveDomain: ({ domain, scheme }) => write('domains', (store) => store.put({ domain, scheme })),
  removeDomain: (domain) => write('domains', (store) => store.delete(domain)),
}

function asText(value: unknown): string | undefined {
  return typeof value === 'string' ? value : undefined
}

async function write(storeName: string, request: (store: IDBObjectStore) => IDBRequest): Promise<void> {
  await ask(storeName, 'readwrite', request)
}

/** Settles with the transaction: what is reported as written is on the disk. */
async function ask<T>(
  storeName: string,
  mode: IDBTransactionMode,
  request: (store: IDBObjectStore) => IDBRequest<T>,
): Promise<T> {
  const database = await getDatabase()
  return new Promise((resolve, reject) => {
    const transaction = database.transaction(storeName, mode)
    const asked = request(transaction.objectStore(storeName))
    transaction.addEventListener('complete', () => resolve(asked.result))
    transaction.addEventListener('abort', () => reject(transaction.error ?? new Error('The transaction was aborted.')))
  })
}

function getDatabase(): Promise<IDBDatabase> {
  opening ??= openWithStores().catch((error: unknown) => {
    opening = undefined
    throw error
  })
  return opening
}

async function openWithStores(): Promise<IDBDatabase> {
  const database = await open()
  if (['common', 'domains'].every((name) => database.objectStoreNames.contains(name))) return database
  // Something opened it before the application and left it without stores; only a new database can get them.
  database.close()
  await answerOf(indexedDB.deleteDatabase(databaseName))
  return open()
}

function open(): Promise<IDBDatabase> {
  const request = indexedDB.open(databaseName, databaseVersion)
  request.addEventListener('upgradeneeded', () => {
    const stores = request.result.objectStoreNames
    if (!stores.contains('common')) request.result.createObjectStore('common')
    if (!stores.contains('domains')) request.result.createObjectStore('domains', { keyPath: 'domain' })
  })
  return answerOf(request)
}

function answerOf<T>(request: IDBOpenDBRequest & IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error(`The database "${databaseName}" does not answer.`)), openingLimit)
    request.addEventListener('success', () => {
      clearTimeout(timer)
      resolve(request.result)
    })
    request.addEventListener('error', () => {
      clearTimeout(timer)
      reject(request.error ?? new Error(`The database "${databaseName}" does not open.`))
    })
  })
}
