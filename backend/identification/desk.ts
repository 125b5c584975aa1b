/*
 * Gives the back office its identification section and the three routes that the section's buttons
 * call. The view reads each customer's computed state and turns it into rows and controls. A
 * pressed control posts its values back, and the route resolves the login and the key before it
 * hands them to the application code or to the switch of the login way. Nothing is kept here:
 * state lives with the customers and the world.
 */
import type { Route } from '../area.ts'
import type { Customer } from '../customers.ts'
import { customerIn, keyIn, readJson, type Control, type Section } from '../sections.ts'
import { decide, putInto, situations, stateOf, verdicts } from './application.ts'
import { esiaConfig, setEsiaWay } from './stateServices.ts'

/**
 * Gives one button per entry of `verdicts`, but only while the stored stage is FORM_IS_SUBMITTED;
 * at other stages the row has no buttons. The entry's key travels as `verdict`, and the route
 * looks it up in the same table.
 */
function verdictControls({ login, identification }: Customer): Control[] {
  if (identification.identificationStage !== 'FORM_IS_SUBMITTED') return []
  return Object.entries(verdicts).map(([verdict, { label }]) => ({
    label,
    call: 'POST /backend/identification/verdict',
    values: { login, verdict },
  }))
}

export const deskSection: Section = {
  id: 'identification',
  title: 'Identification',
  order: 50,
  view: ({ world }) => {
    // The button offers the way not in use now. With NATIVE in force it reads "through the payment
    // centre" and sends `isNative: false`, which the route turns into ETSUPIS.
    const isNative = esiaConfig(world).esiaIdentificationType === 'NATIVE'
    const logins = world.customers.all.map(({ login }) => ({ value: login, label: login }))
    const choices = Object.entries(situations).map(([value, { label }]) => ({ value, label }))
    return {
      note: 'A submitted application waits here for its verdict. Codes are in the outbox; a valid INN is 500100732259.',
      controls: [
        {
          label: 'Put into this situation',
          call: 'POST /backend/identification/situation',
          fields: [
            { name: 'login', label: 'Customer', choices: logins, value: '1000006' },
            { name: 'situation', label: 'Situation', choices },
          ],
        },
        {
          label: `Log in to the state services ${isNative ? 'through the payment centre' : 'directly'}`,
          call: 'POST /backend/identification/way',
          values: { isNative: !isNative },
        },
      ],
      rows: world.customers.all.map((customer) => {
        const { canGamble, identificationStage, identificationStatus } = stateOf(customer, world)
        return {
          id: customer.login,
          title: `${customer.login}: ${canGamble ? 'may bet' : 'may not bet'}`,
          lines: [`${identificationStage}, ${identificationStatus ?? 'no status'}`],
          controls: verdictControls(customer),
        }
      }),
    }
  },
}

export const deskRoutes: Record<string, Route> = {
  'POST /backend/identification/verdict': async (call) => {
    const told = await readJson(call)
    decide(customerIn(told, call.world), keyIn(verdicts, told['verdict']))
  },
  'POST /backend/identification/situation': async (call) => {
    const told = await readJson(call)
    putInto(customerIn(told, call.world), keyIn(situations, told['situation']))
  },
  'POST /backend/identification/way': async (call) => {
    const told = await readJson(call)
    // The origin of the session that pressed the button is kept with the way, because the payment
    // centre's page later builds its return address from it.
    await setEsiaWay(call.world, told['isNative'] ? 'NATIVE' : 'ETSUPIS', call.session.origin)
  },
}
