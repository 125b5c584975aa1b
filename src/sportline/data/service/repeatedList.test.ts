/*
 * Holds RepeatedList to two promises: an answer with records reads as plain JSON parsing would
 * give it, and a record whose bytes did not change comes back as the same object. Answers go in as
 * real Response bodies, and one list reads several in a row, because reuse depends on what the
 * reading before has kept.
 */
import { expect, it } from 'vitest'
import { RepeatedList } from './RepeatedList'

const answerOf = (data: readonly unknown[]) => ({ totalCount: data.length, vtag: '7', data, enabled: true })
const read = (list: RepeatedList, answer: unknown) => list.read(new Response(JSON.stringify(answer)))
const dataOf = (answer: unknown) => (answer as ReturnType<typeof answerOf>).data

it.each([
  { what: 'braces and quotes in texts', records: [{ name: '"}{\\"' }, { name: '\\' }, { '}': '{' }] },
  { what: 'letters of several bytes', records: [{ name: 'Янтарный берег' }, { name: '🏀' }] },
  { what: 'records in records', records: [{ markets: [{ runners: [{ price: 1.85 }] }], league: {} }, {}] },
  { what: 'what is no record', records: [1, { id: 1 }, null, [{ id: 2 }], 'x'] },
  { what: 'equal records', records: [{ id: 1 }, { id: 1 }] },
])('reads $what as they are, also the second time', async ({ records }) => {
  const list = new RepeatedList()
  // The second reading can reuse every record; the third puts a new one in front, so the known
  // ones start at other offsets.
  for (const data of [records, records, [{ id: 0 }, ...records]]) {
    expect(await read(list, answerOf(data))).toEqual(answerOf(data))
  }
})

it('keeps the records that did not change, wherever they stand now', async () => {
  const list = new RepeatedList()
  const [first, second, third] = dataOf(await read(list, answerOf([{ id: 1 }, { id: 2, price: 1.85 }, { id: 3 }])))
  const changed = dataOf(await read(list, answerOf([{ id: 3 }, { id: 2, price: 1.95 }, { id: 1 }])))
  expect(changed).toEqual([third, { id: 2, price: 1.95 }, first])
  // toBe asks for the very object, as toEqual would also accept a freshly parsed copy.
  expect(changed[0]).toBe(third)
  expect(changed[1]).not.toBe(second)
  expect(changed[2]).toBe(first)
})

it.each(['<html>{{}}</html>', '{"data":[{"id":1},{"id":}]}', '{"message":"No","errorCode":"MISSING"}', '"{}"', ''])(
  'leaves %j to its caller',
  async (text) => expect(await new RepeatedList().read(new Response(text))).toBe(text),
)

it('tells records apart whose sums are equal', async () => {
  // In both pairs the first sign is one less and the second 31 more.
  const list = new RepeatedList()
  // 98 * 31 + 67 and 97 * 31 + 98 both give 3105, so only the comparison of bytes keeps 'bC' from
  // coming back.
  await read(list, answerOf([{ name: 'bC' }]))
  expect(dataOf(await read(list, answerOf([{ name: 'ab' }])))).toEqual([{ name: 'ab' }])
})
