// The page /backend knows no area: each describes its sections with these records, and the page draws them.
import { Refusal } from './answer.ts'
import type { RouteCall } from './calls.ts'
import type { Customer } from './customers.ts'
import { parseRecord } from './http.ts'
import type { World } from './world.ts'

export interface Section {
  /** Its address is /backend#id. */
  readonly id: string
  readonly title: string
  /** Its place among the tabs. */
  readonly order: number
  /** The label of a search field, whose text comes to `view` in the query as "search". */
  readonly search?: string
  /** Asked every two seconds while the section is shown. */
  readonly view: (call: RouteCall) => View
}

export interface View {
  readonly note?: string
  readonly controls?: readonly Control[]
  readonly rows?: readonly Row[]
}

export interface Row {
  readonly id: string | number
  readonly title: string
  readonly lines?: readonly string[]
  readonly controls?: readonly Control[]
}

/** A button. It sends its values and what was entered in its fields as one JSON record; empty fields are left out. */
export interface Control {
  readonly label: string
  /** A route of the area: "POST /backend/balance". */
  readonly call?: string
  readonly values?: Readonly<Record<string, unknown>>
  readonly fields?: readonly Field[]
  /** After the call the application opens in a phone-sized window: at its start, or at this page ("/login"). */
  readonly opensApp?: boolean | string
}

export interface Field {
  readonly name: string
  readonly label: string
  readonly isNumber?: boolean
  readonly value?: string | number
  readonly placeholder?: string
  /** A choice's hint shows below the control while it is chosen. */
  readonly choices?: readonly { readonly value: string | number; readonly label: string; readonly hint?: string }[]
}

type Told = Readonly<Record<string, unknown>>

/** Only takes what is declared as JSON: the page of another site cannot send that without being allowed to. */
export async function readJson(call: RouteCall): Promise<Told> {
  const isJson = call.headers['content-type']?.startsWith('application/json')
  const record = isJson ? parseRecord((await call.body()).toString()) : undefined
  if (!record) throw new Refusal('WRONG_BODY', 'A JSON record is expected.')
  return record
}

export function numberIn(told: Told, name: string, least?: number): number {
  const value = told[name]
  if (typeof value === 'number' && value >= (least ?? value)) return value
  throw new Refusal('WRONG_VALUE', `"${name}" must be a number${least === undefined ? '' : ` from ${least}`}.`)
}

export function customerIn({ login }: Told, { customers }: World): Customer {
  const customer = typeof login === 'string' ? customers.find(login) : undefined
  if (!customer) throw new Refusal('WRONG_LOGIN', 'There is no customer with this login.')
  return customer
}

export function keyIn<Table extends object>(table: Table, key: unknown): keyof Table {
  if (typeof key === 'string' && Object.hasOwn(table, key)) return key as keyof Table
  throw new Refusal('WRONG_VALUE', `One of ${Object.keys(table).join(', ')} is expected.`)
}
