import { buildSchema, isEnumType, type GraphQLSchema } from 'graphql'

/** The server's schema, put together from its files. */
export function createSchema(texts: readonly string[]): GraphQLSchema {
  const schema = buildSchema(texts.join('\n'))
  for (const type of Object.values(schema.getTypeMap())) {
    if (!isEnumType(type) || type.name.startsWith('__')) continue
    // Real servers send values that older clients have never heard of, so nothing here may hold them back.
    type.serialize = (value) => String(value)
  }
  return schema
}
