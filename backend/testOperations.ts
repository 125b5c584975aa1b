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
import * as api from '@/api'
import type { GqlRequestOptions, GraphqlRequester } from '@/api/client/types'
import { ownSchema } from './answering/schema.ts'

type AnyRequest = (
  client: GraphqlRequester,
  selector: () => never,
  variables: { options: unknown },
  requestOptions?: GqlRequestOptions,
) => Promise<unknown>

interface ClientOperation {
  readonly name: string
  readonly request: AnyRequest
  readonly document: string
  /** The least that fits the document. */
  readonly input: unknown
}

const schema = ownSchema()

/**
 * Looks at the first variable only. An operation without variables has undefined as its input.
 */
function findInput(document: string): unknown {
  const [definition] = parse(document).definitions as [OperationDefinitionNode]
  const type = definition.variableDefinitions?.[0]?.type
  return type && inputOf(typeFromAST(schema, type as NamedTypeNode) as GraphQLInputType)
}

function inputOf(type: GraphQLInputType): unknown {
  const inner = getNullableType(type)
  // A type that is already nullable comes back as the same object, and null is enough for it. This
  // also ends the recursion where an input type refers to itself through an optional field.
  if (inner === type) return null
  if (isListType(inner)) return []
  if (isEnumType(inner)) return inner.getValues().at(-1)?.name
  if (isInputObjectType(inner)) {
    // Every field is named, the optional ones with null.
    return Object.fromEntries(Object.values(inner.getFields()).map((field) => [field.name, inputOf(field.type)]))
  }
  // Any other scalar gets 1. Boolean keeps its false, since ?? replaces only null and undefined.
  return { String: 'x', Boolean: false, JSON: {} }[inner.name] ?? 1
}

/** For tests that walk through everything that the client can ask. */
export async function listClientOperations(): Promise<ClientOperation[]> {
  // Answers with the document itself, so no server is needed to learn it.
  const echo = { requestGraphql: async (document: string) => document } as GraphqlRequester
  // Counts every exported function as a request, so a helper exported there would be called as one
  // too.
  const requests = Object.entries(api).filter(([, value]) => typeof value === 'function') as [string, AnyRequest][]
  return Promise.all(
    requests.map(async ([name, request]) => {
      const document = (await request(echo, () => undefined as never, { options: undefined })) as string
      return { name, request, document, input: findInput(document) }
    }),
  )
}
