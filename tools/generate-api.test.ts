/*
 * Runs the generator on a temporary copy of the real schema and documents, so that src/api stays
 * as it is. The tests check that a faulty document is refused with its place, and that a further
 * run writes and deletes no more than it must. One folder serves them all: it is generated once at
 * the start, and `withDocument` adds a document for a single run and takes it away again. The
 * paths to copy are relative, so the tests must start in the project's root.
 */
import { cpSync, mkdtempSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { generateApi } from './generate-api.mjs'

let folder: string
beforeAll(() => {
  folder = mkdtempSync(join(tmpdir(), 'api-'))
  for (const name of ['schema', 'operations']) cpSync(join('src/api', name), join(folder, name), { recursive: true })
  generateApi(folder)
})
afterAll(() => rmSync(folder, { recursive: true }))

function withDocument(document: string, schema = '') {
  // Without a schema of its own, a case adds an unused scalar, because a GraphQL file with no
  // definition does not parse.
  const files = { 'operations/new.graphql': document, 'schema/new.graphql': schema || 'scalar News' }
  for (const [name, text] of Object.entries(files)) writeFileSync(join(folder, name), text)
  try {
    generateApi(folder)
  } finally {
    // Removed even after a refusal, so the next case starts from valid sources. Generated files
    // stay until the next run.
    for (const name of Object.keys(files)) rmSync(join(folder, name))
  }
}

it.each([
  {
    fault: 'a misspelt field',
    text: 'query getNews {\n  queries { rules { getRules { ts data { ruels { id } } } } }\n}',
    message: /operations\/new\.graphql:2:42: Cannot query field "ruels" on type "Rules"\. Did you mean "rules"\?/,
  },
  {
    fault: 'a missing brace',
    text: 'query getNews {\n  queries {',
    message: /operations\/new\.graphql:2:12: Syntax Error/,
  },
  {
    fault: 'a name that the schema has taken',
    text: 'query getNews { queries { rules { getRules { ts data { __typename } } } } }',
    schema: 'type GetNewsData { id: ID }',
    message: /new\.graphql:1:1: The schema has a type "GetNewsData"/,
  },
  {
    fault: 'an answer without its time stamp',
    text: 'query getNews { queries { rules { getRules { data { rules { id } } } } } }',
    message: /new\.graphql:1:1: "getNews" must .* that selects "ts" and "data"/,
  },
  {
    fault: 'a second variable',
    text: 'query getNews($options: EmptyQueryRequest, $page: Int) { queries { partner { getPartners(input: $options) { ts data { isDetailsLinkEnabled } } } } }',
    message: /\$page/,
  },
  {
    fault: 'a read whose input lacks the time stamp',
    text: 'query getNews($options: SetInnRequest!) { queries { rules { getNews(input: $options) { ts data { rules { id } } } } } }',
    schema: 'extend type RulesQueries { getNews(input: SetInnRequest!): RulesAnswer! }',
    message: /Give "SetInnRequest" that member/,
  },
])('names the place of $fault', ({ text, schema, message }) => {
  expect(() => withDocument(text, schema)).toThrow(message)
})

it('writes only what changed, and takes away what has no document any more', () => {
  const kept = join(folder, 'generated/operations/getRules.ts')
  const before = statSync(kept).mtimeMs
  withDocument('query getNews { queries { rules { getRules { ts data { rules { id } } } } } }')
  const index = join(folder, 'generated/index.ts')
  expect(readFileSync(index, 'utf8')).toContain('getNews')

  // The document is gone by now, but its module and its line in the index remain until this run.
  generateApi(folder)

  expect(readFileSync(index, 'utf8')).not.toContain('getNews')
  expect(statSync(join(folder, 'generated/operations/getNews.ts'), { throwIfNoEntry: false })).toBeUndefined()
  // The same time after two further runs shows that the unchanged file was not written again.
  expect(statSync(kept).mtimeMs).toBe(before)
})
