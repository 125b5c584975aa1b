import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { Content, Refusal, type Route, type RouteCall } from './area.ts'
import { backendFolder } from './demo.ts'
import { parseRecord } from './http.ts'
import type { Journal } from './journal.ts'
import { mishapKinds, type Mishaps } from './mishaps.ts'
import type { World } from './world.ts'

interface Controls {
  readonly world: World
  readonly journal: Journal
  readonly mishaps: Mishaps
}

/** The back end's own page and the calls behind it, which tests use as well. */
export function panelRoutes({ world, journal, mishaps }: Controls): Record<string, Route> {
  return {
    'GET /backend': () => new Content('text/html; charset=utf-8', readFileSync(join(backendFolder, 'panel.html'))),

    'GET /backend/state': () => ({
      customers: world.customers.all.map(({ login, special, currency, balance }) => ({
        login,
        special: special.en,
        currency,
        balance,
      })),
      kinds: mishapKinds,
      mishaps: mishaps.all,
      isDeveloper: world.isDeveloper,
      latest: journal.latest.slice(0, 30),
    }),

    'GET /backend/count/:operation': ({ params }) => journal.count(params['operation'] ?? ''),

    'POST /backend/mishaps': async (call) => {
      const problem = mishaps.addAsTold(await readJson(call))
      if (problem) throw new Refusal('WRONG_MISHAP', problem)
      return mishaps.all
    },
    'DELETE /backend/mishaps': () => {
      mishaps.clear()
      return mishaps.all
    },

    /** Makes this browser the customer's, or a guest's again, without the login page. */
    'POST /backend/session': async (call) => {
      const { login } = await readJson(call)
      const customer = typeof login === 'string' ? world.customers.find(login) : undefined
      if (login && !customer) throw new Refusal('WRONG_LOGIN', 'There is no customer with this login.')
      call.session.customer = customer
      return { login: customer?.login ?? null }
    },

    'POST /backend/balance': async (call) => {
      const { login, amount } = await readJson(call)
      const customer = world.customers.find(String(login))
      if (!customer || typeof amount !== 'number') throw new Refusal('WRONG_BALANCE', 'Give a "login" and an "amount".')
      world.customers.changeBalance(customer, amount, world.now())
      return { balance: customer.balance }
    },

    'POST /backend/developer': async (call) => {
      world.isDeveloper = (await readJson(call))['isDeveloper'] === true
      return { isDeveloper: world.isDeveloper }
    },
  }
}

/** Only takes what is declared as JSON: the page of another site cannot send that without being allowed to. */
async function readJson(call: RouteCall): Promise<Record<string, unknown>> {
  const isJson = call.headers['content-type']?.startsWith('application/json')
  const record = isJson ? parseRecord((await call.body()).toString()) : undefined
  if (!record) throw new Refusal('WRONG_BODY', 'A JSON record is expected.')
  return record
}
