/*
 * Builds the routes of the back end's control page: a list of sections, a view for each, and the
 * calls that their buttons make. A section only describes its rows and controls as data, and each
 * control names the route it calls, so a renamed route must be renamed in the sections too. The
 * routes work on the same world, mishaps and journal that the sections show, so the next view
 * reflects what a call has changed.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { Content, Refusal, type Area, type Route } from './area.ts'
import { backendFolder } from './demo.ts'
import type { Journal } from './answering/journal.ts'
import { mishapKinds, type Mishaps } from './answering/mishaps.ts'
import { customerIn, numberIn, readJson, type Section } from './sections.ts'
import type { World } from './world.ts'

interface Controls {
  readonly world: World
  readonly journal: Journal
  readonly mishaps: Mishaps
}

/** The back end's own page and the calls behind it, which tests use as well. */
export function panelRoutes(
  { world, journal, mishaps }: Controls,
  areas: Readonly<Record<string, Area>>,
): Record<string, Route> {
  // Sections of the areas are sorted in among the built-in ones, which stand at 10, 20 and 100: an
  // area's section with order 50 lands between mishaps and journal.
  const sections = [
    customersSection,
    mishapsSection(mishaps),
    journalSection(journal),
    ...Object.values(areas).flatMap((area) => area.sections ?? []),
  ].sort((one, other) => one.order - other.order)

  // The page is read from disk at each request, so a changed panel.html shows without a restart.
  return {
    'GET /backend': () => new Content('text/html; charset=utf-8', readFileSync(join(backendFolder, 'panel.html'))),
    'GET /backend/sections': () => sections.map(({ id, title, search }) => ({ id, title, search })),
    'GET /backend/sections/:id': (call) => sections.find(({ id }) => id === call.params['id'])?.view(call),

    'GET /backend/count/:operation': ({ params }) => journal.count(params['operation'] ?? ''),

    'POST /backend/mishaps': async (call) => {
      // What comes back is a description of the problem, or nothing when the mishap was accepted.
      // Both mishap calls answer with the whole list as it then stands.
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
      const told = await readJson(call)
      // A missing or empty login makes the session a guest's, and the answer then holds null
      // instead of a login.
      call.session.customer = told['login'] ? customerIn(told, world) : undefined
      return { login: call.session.customer?.login ?? null }
    },

    'POST /backend/balance': async (call) => {
      const told = await readJson(call)
      const customer = customerIn(told, world)
      // The amount is a change, not the new balance: the page sends 100 or -100.
      world.customers.changeBalance(customer, numberIn(told, 'amount'), world.now())
      return { balance: customer.balance }
    },

    'POST /backend/developer': async (call) => {
      // Nothing but a literal true switches this on; a missing value or the text "true" switches
      // it off.
      world.isDeveloper = (await readJson(call))['isDeveloper'] === true
      return { isDeveloper: world.isDeveloper }
    },
  }
}

/**
 * This one can be a constant because its view takes the world from the call. The other two are
 * built by functions, as they need the mishaps or the journal handed in.
 */
const customersSection: Section = {
  id: 'customers',
  title: 'Customers',
  order: 10,
  // Run for each request, so the developer button shows the current state and sends its opposite.
  view: ({ world: { customers, isDeveloper } }) => ({
    note: 'Everything lives in memory: a restart begins the same world anew. All have the password Pass-1234.',
    controls: [
      { label: 'Open as a guest', call: 'POST /backend/session', opensApp: true },
      {
        label: isDeveloper ? 'Stop treating callers as developers' : 'Treat callers as developers',
        call: 'POST /backend/developer',
        values: { isDeveloper: !isDeveloper },
      },
    ],
    rows: customers.all.map(({ login, special, currency, balance }) => ({
      id: login,
      title: `${login}: ${balance.toFixed(2)} ${currency}`,
      lines: [special.en],
      controls: [
        { label: 'Open', call: 'POST /backend/session', values: { login }, opensApp: true },
        { label: '+100', call: 'POST /backend/balance', values: { login, amount: 100 } },
        { label: '−100', call: 'POST /backend/balance', values: { login, amount: -100 } },
      ],
    })),
  }),
}

/**
 * The choices are worked out once, as the kinds are fixed, while the view reads the mishaps anew
 * each time. Without an operation or a number of times, a row reads "kind for everything"; with 3
 * times, ", 3 times in all" follows.
 */
function mishapsSection(mishaps: Mishaps): Section {
  // An answer of one's own is too long for a form.
  const choices = Object.entries(mishapKinds)
    .filter(([kind]) => kind !== 'answer')
    .map(([kind, hint]) => ({ value: kind, label: kind, hint }))
  return {
    id: 'mishaps',
    title: 'Mishaps',
    order: 20,
    view: () => ({
      note: mishaps.all.length > 0 ? 'Something is going wrong; see below.' : 'All is well.',
      controls: [
        {
          label: 'Make it go wrong',
          call: 'POST /backend/mishaps',
          fields: [
            { name: 'kind', label: 'What', choices },
            { name: 'operation', label: 'Operation or path', placeholder: 'all of them' },
            { name: 'times', label: 'How often', isNumber: true, placeholder: 'until cleared' },
          ],
        },
        { label: 'All is well again', call: 'DELETE /backend/mishaps' },
      ],
      rows: mishaps.all.map(({ kind, operation = 'everything', times }, id) => ({
        id,
        title: `${kind} for ${operation}${times ? `, ${times} times in all` : ''}`,
      })),
    }),
  }
}

/**
 * The list is taken from the journal once, when the routes are built. The journal therefore has to
 * keep changing that same array; if it put a new one in its place, the page would go on showing
 * the old.
 */
function journalSection({ latest }: Journal): Section {
  return {
    id: 'journal',
    title: 'Journal',
    order: 100,
    view: () => ({
      note: 'The latest operations.',
      rows: latest.slice(0, 30).map(({ at, operation, customer = 'guest', outcome, isRepeat }, id) => ({
        id,
        title: operation,
        lines: [
          `${new Date(at).toLocaleTimeString('en-GB')}, ${customer}: ${outcome}${isRepeat ? ', from memory' : ''}`,
        ],
      })),
    }),
  }
}
