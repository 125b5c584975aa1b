import {
  buildSchema,
  getDirectiveValues,
  isEnumType,
  isInterfaceType,
  type GraphQLObjectType,
  type GraphQLSchema,
} from 'graphql'

const files = import.meta.glob('../../src/api/schema/*.graphql', { query: '?raw', import: 'default', eager: true })
let own: GraphQLSchema | undefined

/** The server's own schema; it never changes while the process runs. */
export function ownSchema(): GraphQLSchema {
  own ??= createSchema(Object.values(files).map(String))
  return own
}

export function createSchema(texts: readonly string[]): GraphQLSchema {
  const schema = buildSchema(texts.join('\n'))
  for (const type of Object.values(schema.getTypeMap())) {
    if (isEnumType(type) && !type.name.startsWith('__')) {
      // Real servers send values that older clients have never heard of, so nothing here may hold them back.
      type.serialize = String
    }
    if (isInterfaceType(type)) {
      const kinds = schema.getPossibleTypes(type).map((kind) => ({ name: kind.name, ...memberRule(schema, kind) }))
      type.resolveType = (value: Record<string, unknown>) =>
        (value['__typename'] as string | undefined) ??
        kinds.find(({ field, values }) => field && values?.includes(String(value[field])))?.name
    }
  }
  return schema
}

/** Which field tells a member of an interface, and by which values. */
export function memberRule(schema: GraphQLSchema, type: GraphQLObjectType): { field?: string; values?: string[] } {
  const directive = schema.getDirective('member')
  return (directive && type.astNode && getDirectiveValues(directive, type.astNode)) ?? {}
}
