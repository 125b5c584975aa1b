/*
 * Starts a whole back end on a free port for each test and talks to it over HTTP through a
 * `Visitor`, so batches, cookies and broken connections take their real way. The back end gets a
 * small schema and a single area, `shop`, instead of its own. The tests steer it through `gate`,
 * `now` and its mishaps, and read the effects from the answers, `bought` and the collected log
 * `lines`. All of these begin afresh before each test, because the resolvers of `shop` share them.
 */
import { afterEach, beforeEach, describe, expect, test } from 'vitest'
import { Refusal, type Area, type Call } from './area.ts'
import { Backend } from './server.ts'
import { Visitor, type SentItem } from './testVisitor.ts'

const schema = `
  directive @member(field: String!, values: [String!]!) on OBJECT
  scalar Long
  enum Colour { RED }
  type Query { queries: Queries!  mutations: Mutations! }
  type Queries { shop: ShopQueries! }
  type Mutations { shop: ShopMutations! }
  type ShopQueries { getName: NameAnswer!  getShelf: ShelfAnswer!  getColour: ColourAnswer!  getGifts: GiftsAnswer!  getOldGifts: GiftsAnswer! }
  type ShopMutations { buy(input: BuyRequest!): BoughtAnswer!  pay(input: BuyRequest!): BoughtAnswer! }
  input BuyRequest { count: Int! }
  type NameAnswer { ts: Long!  data: Name }
  type Name { name: String! }
  type ColourAnswer { ts: Long!  data: Painted }
  type Painted { colour: Colour }
  type BoughtAnswer { ts: Long!  data: Bought! }
  type Bought { total: Int! }
  type ShelfAnswer { ts: Long!  data: Shelf! }
  type Shelf { result: String  items: [Item!]!  next: Int }
  type GiftsAnswer { ts: Long!  data: Gifts! }
  type Gifts { gifts: [Gift!]! }
  interface Gift { kind: String! }
  type Cup implements Gift @member(field: "kind", values: ["CUP", "MUG"]) { kind: String!  size: Int! }
  type Ticket implements Gift @member(field: "kind", values: ["TICKET"]) { kind: String!  seat: String! }
  type Item { id: String!  title: String!  isSold: Boolean!  changedAt: Long!  colour: Colour! }
`
const getName = 'query getName { queries { shop { getName { ts data { name } } } } }'
const getColour = 'query getColour { queries { shop { getColour { ts data { colour } } } } }'
const getShelf = `query getShelf { queries { shop { getShelf { ts data {
  result items { id title isSold changedAt colour } next } } } } }`
const getGifts = `query getGifts { queries { shop { getGifts { ts data {
  gifts { kind __typename ... on Cup { size } ... on Ticket { seat } } } } } } }`
/**
 * Sent as a `query` although it writes: in this schema `mutations` is a field of `Query`.
 */
const buy = 'query buy($options: BuyRequest!) { mutations { shop { buy(input: $options) { ts data { total } } } } }'
/**
 * The replacement minds case, so the operation and its field become `pay` while `BuyRequest`
 * stays.
 */
const pay = buy.replaceAll('buy', 'pay')

/**
 * Counts over all visitors of a test, so a total in an answer shows whether a purchase really ran
 * or was only answered again.
 */
let bought: number
/** Purchases wait for it. */
let gate: Promise<void> | undefined
const shop = {
  queries: {
    'shop.getName': ({ customer }: Call) => ({ name: customer.login }),
    'shop.getColour': () => ({ colour: 'A_COLOUR_OF_TOMORROW' }),
    'shop.getGifts': () => ({
      gifts: [
        { kind: 'TICKET', seat: '7a' },
        { kind: 'MUG', size: 3 },
      ],
    }),
  },
  mutations: {
    'shop.buy': async ({ input, session }: Call<{ count: number }>) => {
      // Without a gate this passes at once.
      await gate
      // Thrown before the cookie and the count change, so a refused purchase leaves no trace. The
      // last argument ends up beside the error code in the answer.
      if (input.count > 100) throw new Refusal('TOO_MANY', { ru: 'Слишком много', en: 'Too many' }, { limit: 100 })
      // Makes the session worth a cookie, which the test of the lost answer looks for.
      session.cookies.set('hasBought', 'yes')
      bought += input.count
      return { total: bought }
    },
    'shop.pay': () => {
      // Not a `Refusal`, so the client learns only the code TECH, and the message goes to the log.
      throw new TypeError('a fault of ours')
    },
  },
} satisfies Area

let backend: Backend
let origin: string
let now: number
let lines: string[]

beforeEach(async () => {
  bought = 0
  gate = undefined
  now = 1_700_000_000_000
  lines = []
  // `now` is passed as a function that reads the variable, so a test moves the back end's clock by
  // assigning to it.
  backend = new Backend({ schema: [schema], areas: { shop }, now: () => now, log: (line) => lines.push(line) })
  origin = await backend.listen()
})
afterEach(() => backend.close())

describe('a batch', () => {
  // Only the first and the last purchase count: 2, then 2 + 3 = 5. The one of 101 is refused by
  // the shop, and "secret" fails the type check before reaching it. The last item has no id and is
  // answered all the same.
  test('answers each item for itself, in order', async () => {
    const outcomes = await new Visitor(origin, 'en_US').batch(
      { id: 'a', query: buy, options: { count: 2 } },
      { id: 'b', query: 'query x { queries { nothing } }' },
      { id: 'c', query: getName },
      { id: 'd', query: buy, options: { count: 101 } },
      { id: 'e', query: buy, options: { count: 'secret' } },
      { id: 'f', query: pay, options: { count: 1 } },
      { id: 'g', query: getColour },
      { query: buy, options: { count: 3 } },
    )
    const classification = 'DataFetchingException'
    expect(outcomes).toMatchObject([
      { id: 'a', ts: now, data: { total: 2 } },
      { id: 'b', refusal: { classification: 'ValidationError' } },
      { id: 'c', refusal: { errorCode: 'ACCESS_DENIED', classification } },
      { id: 'd', refusal: { errorCode: 'TOO_MANY', message: 'Too many', limit: 100, classification } },
      { id: 'e', refusal: { classification: 'ValidationError', message: '"options.count" does not fit its type.' } },
      { id: 'f', refusal: { errorCode: 'TECH', classification } },
      { id: 'g', data: { colour: 'A_COLOUR_OF_TOMORROW' } },
      { data: { total: 5 } },
    ])
    expect(lines.join()).toContain('a fault of ours')
  })

  // Each case breaks another rule for an item: no record, no query, an id that is no text,
  // unreadable text, two operations in one text, or an operation that is no query.
  test.each([
    null,
    'getColour',
    { id: 'no query' },
    { id: 1, query: getColour },
    { id: 'unreadable', query: '{' },
    { id: 'two', query: `${getColour} ${getName}` },
    { id: 'another kind', query: 'mutation x { __typename }' },
  ])('refuses %j and answers its neighbours', async (item) => {
    // Both neighbours carry the same id and still get their data, since they only read.
    const neighbour = { id: 'good', query: getColour }
    const { text } = await new Visitor(origin).send('POST', '/api-1', [neighbour, item, neighbour])
    const refused = { errors: [{ extensions: { classification: 'ValidationError' } }] }
    expect(JSON.parse(text)).toMatchObject([{ data: {} }, refused, { data: {} }])
  })

  // The purchase in these bodies would be valid by itself, so `bought` staying 0 shows that the
  // body was turned down as a whole. The cases are text that is no JSON, a record outside a list,
  // 21 items where 20 are the most, and a body above 1,000,000 bytes.
  test('that cannot be taken runs nothing', async () => {
    const visitor = new Visitor(origin)
    const item = { id: 'a', query: buy, variables: { options: { count: 1 } } }
    const cases: [string, object][] = [
      ['no JSON', { errorCode: 'TECHNICAL_ERROR' }],
      [JSON.stringify(item), { errorCode: 'TECHNICAL_ERROR' }],
      [JSON.stringify(Array.from({ length: 21 }, () => item)), { errorCode: 'INVALID_REQUESTS_NUMBER', maxSize: 20 }],
      [`["${'x'.repeat(1_000_001)}"]`, { errorCode: 'TECHNICAL_ERROR' }],
    ]
    for (const [body, answer] of cases) {
      expect(JSON.parse((await visitor.send('POST', '/api-1', body)).text)).toMatchObject(answer)
    }
    expect(bought).toBe(0)
  })

  // The query runs twice in one batch, yet the log may name it just once.
  test('gets plausible data where nobody has written an answer, the same each time, and the log says so once', async () => {
    const visitor = new Visitor(origin)
    const [first, second] = await visitor.batch({ query: getShelf }, { query: getShelf })
    expect(first).toEqual(second)
    expect(first?.data).toEqual({
      result: 'OK',
      next: null,
      items: [expect.objectContaining({ isSold: false, colour: 'RED' }), expect.anything()],
    })
    expect(lines.filter((line) => line.includes('getShelf'))).toHaveLength(1)
  })
})

// MUG is the second value of `Cup` and still leads to that type. The made-up gift takes the first
// type with its first value, CUP, so that the kind and the type fit together.
test('records of several kinds are told by their field, made-up ones too', async () => {
  const [written, madeUp] = await new Visitor(origin).batch(
    { query: getGifts },
    { query: getGifts.replaceAll('getGifts', 'getOldGifts') },
  )
  expect(written?.data).toEqual({
    gifts: [
      { __typename: 'Ticket', kind: 'TICKET', seat: '7a' },
      { __typename: 'Cup', kind: 'MUG', size: 3 },
    ],
  })
  expect(madeUp?.data).toMatchObject({ gifts: [{ __typename: 'Cup', kind: 'CUP' }, {}] })
})

describe('a repeated write', () => {
  const write = { id: 'w', query: buy, options: { count: 1 } }
  const buyFor = async (visitor: Visitor, item: SentItem) => (await visitor.batch(item))[0]?.data

  // The total goes 1, 1 from memory, then 2 and 4 through the other visitor, whose id "w" is
  // separate from the first one's, and 5 once the time is over. The same id with other options is
  // refused instead of being answered from memory.
  test('is answered from memory for ten minutes, for its visitor', async () => {
    const visitor = new Visitor(origin)
    expect(await buyFor(visitor, write)).toEqual({ total: 1 })
    expect(await buyFor(visitor, write)).toEqual({ total: 1 })
    const [changed] = await visitor.batch({ ...write, options: { count: 50 } })
    expect(changed?.refusal).toMatchObject({ errorCode: 'REQUEST_ALREADY_PROCESSED' })

    const other = new Visitor(origin)
    await other.batch({ id: 'own', query: buy, options: { count: 1 } })
    expect(await buyFor(other, { ...write, options: { count: 2 } })).toEqual({ total: 4 })

    // One millisecond past the ten minutes.
    now += 10 * 60_000 + 1
    expect(await buyFor(visitor, write)).toEqual({ total: 5 })
  })

  test('brings back the session whose cookie was lost with the first answer', async () => {
    const visitor = new Visitor(origin)
    // The purchase runs, but its answer breaks off, so the visitor has neither the total nor the
    // cookie.
    backend.mishaps.add({ kind: 'lost', times: 1 })
    await expect(visitor.batch(write)).rejects.toThrow('aborted')
    expect(visitor.cookie).toBeUndefined()
    expect(await buyFor(visitor, write)).toEqual({ total: 1 })
    expect(visitor.cookie).toBeDefined()
  })

  // A second run would answer 2. The pause of 50 ms lets both requests arrive while the first
  // still stands at the gate.
  test('waits for the first run when that is still under way', async () => {
    const visitor = new Visitor(origin)
    let open = () => {}
    gate = new Promise((resolve) => (open = resolve))
    const both = Promise.all([buyFor(visitor, write), buyFor(visitor, write)])
    await new Promise((resolve) => setTimeout(resolve, 50))
    open()
    expect(await both).toEqual([{ total: 1 }, { total: 1 }])
  })

  // A refusal is not remembered: the same id may come again, even with other options, and then
  // counts as a first run.
  test('runs again when it was refused', async () => {
    const visitor = new Visitor(origin)
    const tooMany = { ...write, options: { count: 101 } }
    await visitor.batch(tooMany)
    expect((await visitor.batch(tooMany))[0]?.refusal).toMatchObject({ errorCode: 'TOO_MANY' })
    expect(await buyFor(visitor, write)).toEqual({ total: 1 })
  })
})
