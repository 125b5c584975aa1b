/*
 * Runs a made-up provider area in a real Backend to check that its page is reachable only on the
 * outside origin, and that this origin cannot be opened after closing. Each test gets its own
 * Backend.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Area } from './area.ts'
import { outsidePage } from './outside.ts'
import { Backend } from './server.ts'
import { Visitor } from './testVisitor.ts'

/**
 * Echoes order and body, so "<b>" must come back as character codes 60 and 62.
 */
const provider: Area = {
  outside: {
    'POST /pay/:order': async ({ params, body }) => outsidePage(`${params['order']} ${String(await body())}`, '', 'en'),
  },
}
let backend: Backend

beforeEach(() => void (backend = new Backend({ areas: { provider } })))
afterEach(() => backend.close())

test("another company's page is served on an origin of its own and nowhere else", async () => {
  const pay = (origin: string) => new Visitor(origin).send('POST', '/pay/7', '<b>')

  expect((await pay(await backend.world.outside.address())).text).toContain('<h1>7 &#60;b&#62;</h1>')
  expect((await pay(await backend.listen())).status).toBe(404)
})

test('no port is opened after the back end has closed', async () => {
  await backend.close()
  await expect(backend.world.outside.address()).rejects.toThrow('closed')
})
