import {
  getNullableType,
  isEnumType,
  isInputObjectType,
  isListType,
  parse,
  typeFromAST,
  type GraphQLInputType,
  type NamedTypeNode,
  type OperationDefinitionNode,
} from 'graphql'
import { expect, it } from 'vitest'
import * as api from '@/api'
import type { GraphqlRequester } from '@/api/client/types'
import { ownSchema } from './answering/schema.ts'
import { Backend } from './server.ts'
import { Visitor } from './testVisitor.ts'

type AnyRequest = (client: GraphqlRequester, selector: () => never, variables: { options: unknown }) => Promise<unknown>

const requests = Object.entries(api).filter(([, value]) => typeof value === 'function') as [string, AnyRequest][]
const schema = ownSchema()

async function documentOf(request: AnyRequest): Promise<string> {
  const echo = { requestGraphql: async (document: string) => document } as GraphqlRequester
  return (await request(echo, () => undefined as never, { options: undefined })) as string
}

/** The least input that fits the document. */
function inputFor(document: string): unknown {
  const [definition] = parse(document).definitions as [OperationDefinitionNode]
  const type = definition.variableDefinitions?.[0]?.type
  return type && inputOf(typeFromAST(schema, type as NamedTypeNode) as GraphQLInputType)
}

function inputOf(type: GraphQLInputType): unknown {
  const inner = getNullableType(type)
  if (inner === type) return null
  if (isListType(inner)) return []
  if (isEnumType(inner)) return inner.getValues().at(-1)?.name
  if (isInputObjectType(inner)) {
    return Object.fromEntries(Object.values(inner.getFields()).map((field) => [field.name, inputOf(field.type)]))
  }
  return { String: 'x', Boolean: false, JSON: {} }[inner.name] ?? 1
}

it('answers every operation of the client itself, and as its schema says', async () => {
  const lines: string[] = []
  const backend = new Backend({ log: (line) => lines.push(line) })
  const origin = await backend.listen()
  for (const [name, request] of requests) {
    const visitor = new Visitor(origin)
    await visitor.logIn('1000007')
    const query = await documentOf(request)
    const [outcome] = await visitor.batch({ id: name, query, options: inputFor(query) })
    if (outcome?.refusal?.['classification'] === 'ValidationError') lines.push(`${name} is not taken.`)
  }
  await backend.close()
  expect(requests).toHaveLength(211)
  // Answers that are missing, incomplete or broken are named in the log, beside what the outbox sends.
  expect(lines.filter((line) => !/^(SMS|CALL|EMAIL) to /.test(line))).toEqual([])
}, 30_000)
