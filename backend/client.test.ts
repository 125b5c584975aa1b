/*
 * Drives the real API client against a real backend over a visitor's connection. Before each test
 * a new backend listens and a new client is pointed at it, so balances, mishaps and the journal
 * start afresh. The tests cover a login racing a query, and writes whose answers get lost.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { doLogin, doSaveFastBets, getUserData } from '@/api'
import { ApiClient } from '@/api/client'
import { stubStartupConfig } from '@/api/client/testing/fakeServer'
import { Backend } from './server.ts'
import { Visitor } from './testVisitor.ts'

let backend: Backend
let client: ApiClient

beforeEach(async () => {
  stubStartupConfig()
  backend = new Backend()
  const origin = await backend.listen()
  const visitor = new Visitor(origin)
  client = new ApiClient({
    baseUrl: `${origin}/api-1`,
    // The visitor wants a path, so the origin is cut off; the client gets back only status and
    // text.
    fetch: async (address, init) => {
      const { status, text } = await visitor.send('POST', address.slice(origin.length), init?.body as string)
      return new Response(text, { status })
    },
  })
})
afterEach(() => backend.close())

const logIn = () =>
  Promise.all([
    doLogin(client, ({ mutations }) => mutations.auth.login, {
      options: { username: '1000001', password: 'Pass-1234' },
    }),
    getUserData(client, ({ queries }) => queries.customer.getUserData, { options: {} }),
  ])

it('gives the client its customer together with the login', async () => {
  const [, { customerData }] = await logIn()
  expect(customerData).toMatchObject({ customerLogin: '1000001', balance: 12_480.5 })
})

it('carries out each of a thousand writes once, whatever answers the client loses', async () => {
  await logIn()
  backend.mishaps.add({ kind: 'lost', share: 0.3 })
  // The customer taps "Retry" whenever the connection is lost for good.
  client.setConnectionErrorResolver(async () => {})
  const save = (value: number) =>
    doSaveFastBets(client, ({ mutations }) => mutations.customer.saveFastBets, { options: [value] })
  await Promise.all(Array.from({ length: 1000 }, (_, value) => save(value)))
  // Exactly 1000: fewer would mean a write that never arrived, more a retry that was carried out
  // again.
  expect(backend.journal.count('doSaveFastBets')).toBe(1000)
}, 30_000)
