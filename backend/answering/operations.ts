/*
 * Turns the text of a GraphQL document into an answer for the client. prepare parses, validates
 * and caches it; run then executes it, with resolveField deciding where a field's value comes
 * from. From the root it passes through Namespace steps to a type that has both ts and data, where
 * an area's resolver is called or data is made up. Below that, values are read from the returned
 * object or derived from a MadeUp. What is thrown on the way ends in explain, which shapes it for
 * the client and logs the unexpected.
 */
import {
  execute,
  getNamedType,
  getOperationAST,
  isNonNullType,
  isObjectType,
  Kind,
  parse,
  validate,
  type DocumentNode,
  type GraphQLError,
  type GraphQLFieldResolver,
  type GraphQLNamedType,
  type GraphQLObjectType,
  type GraphQLOutputType,
  type GraphQLResolveInfo,
  type GraphQLSchema,
  type OperationDefinitionNode,
} from 'graphql'
import { Refusal, type Area, type Call, type Resolver } from '../area.ts'
import { createCall, inLanguage } from './call.ts'
import type { Language } from '../demo.ts'
import { MadeUp, makeUp, type MadeUpContext } from './madeUp.ts'
import { memberRule } from './schema.ts'
import type { Session } from '../sessions.ts'
import type { World } from '../world.ts'

export interface ErrorAnswer {
  message: string
  extensions: Record<string, unknown>
}
export type Answer = { data: unknown; errors?: never } | { errors: ErrorAnswer[]; data?: never }

/** A document that fits the schema, ready to run. */
export interface Operation {
  readonly name: string
  readonly kind: 'query' | 'mutation' | 'subscription'
  readonly document: DocumentNode
  readonly definition: OperationDefinitionNode
  /** Whether it may change anything; the documents of writes are queries too, so their root field tells. */
  readonly isWrite: boolean
}

/** On the way from the root to an operation's field: "queries", "queries.customer" … */
class Namespace {
  constructor(readonly path: string) {}
}

/**
 * Made anew for each run and shared by all its fields, so a single one of them can set isMadeUp
 * for the whole answer.
 */
interface RunContext {
  readonly session: Session
  readonly language: Language
  readonly hasNulls: boolean
  isMadeUp: boolean
}

export interface Run {
  answer: Answer
  /** Nothing better than made-up data was there for it. */
  isMadeUp: boolean
}

/** Runs the client's documents against the schema: written answers where an area has them, made-up ones elsewhere. */
export class Operations {
  private readonly resolvers = new Map<string, Resolver>()
  private readonly prepared = new Map<string, Operation | ErrorAnswer[]>()
  private readonly reported = new Set<string>()

  constructor(
    private readonly schema: GraphQLSchema,
    private readonly world: World,
    areas: Readonly<Record<string, Area>>,
  ) {
    const unknown: string[] = []
    for (const [file, { queries = {}, mutations = {} }] of Object.entries(areas)) {
      const all = [...withRoot('queries', queries), ...withRoot('mutations', mutations)]
      for (const [path, resolver] of all) {
        // An answer that the schema has no place for is only logged and still registered, while
        // two answers for one path stop the construction.
        if (!this.isKnown(path)) unknown.push(path)
        if (this.resolvers.has(path)) throw new Error(`Two areas answer "${path}", one of them is ${file}.`)
        this.resolvers.set(path, resolver)
      }
    }
    if (unknown.length > 0) world.log(`The schema has no place for these answers: ${unknown.join(', ')}.`)
  }

  /** Reads and checks a document; clients send the same few hundred again and again. */
  prepare(text: string): Operation | ErrorAnswer[] {
    const known = this.prepared.get(text)
    if (known) return known
    const result = this.read(text)
    // Refused documents are kept too, so they are not validated again. Nothing is evicted: once
    // 1000 texts are held, further ones are read each time.
    if (this.prepared.size < 1000) this.prepared.set(text, result)
    return result
  }

  /** With `hasNulls` the answer holds nothing that its type lets be null. */
  async run(
    operation: Operation,
    options: unknown,
    session: Session,
    language: Language,
    hasNulls = false,
  ): Promise<Run> {
    const context: RunContext = { session, language, hasNulls, isMadeUp: false }
    const { data, errors } = await execute({
      schema: this.schema,
      document: operation.document,
      contextValue: context,
      variableValues: { options },
      fieldResolver: this.resolveField,
    })
    // One failed field costs the whole answer: what the other fields gave is dropped, as an Answer
    // holds either data or errors.
    const answer = errors ? { errors: errors.map((error) => this.explain(error, operation, language)) } : { data }
    return { answer, isMadeUp: context.isMadeUp }
  }

  /** Shapes a pushed message as its subscriber has asked for it. */
  async select(operation: Operation, message: unknown): Promise<unknown> {
    // No resolveField here: the engine's default resolver reads the fields straight from the
    // message.
    const { data } = await execute({
      schema: this.schema,
      document: operation.document,
      rootValue: message,
    })
    return data
  }

  private read(text: string): Operation | ErrorAnswer[] {
    let document: DocumentNode
    try {
      document = parse(text, { noLocation: true })
    } catch (error) {
      return [invalid((error as GraphQLError).message)]
    }
    const errors = validate(this.schema, document)
    const definition = getOperationAST(document)
    // The lookup gives null for a document without an operation and, as no name is passed, also
    // for one with several.
    if (!definition) return [invalid('One operation is expected in each item.')]
    const name = definition.name?.value ?? 'unnamed'
    if (errors.length > 0) {
      this.reportOnce(`"${name}" does not fit the schema: ${errors[0]?.message}`)
      return errors.map(({ message }) => invalid(message))
    }
    // An alias makes no difference, since the name compared is the schema's own. runBatch
    // remembers answers by identifier only for writes.
    const isWrite = definition.selectionSet.selections.some(
      (selection) => selection.kind === Kind.FIELD && selection.name.value === 'mutations',
    )
    return { name, kind: definition.operation, document, definition, isWrite }
  }

  private readonly resolveField: GraphQLFieldResolver<unknown, RunContext> = (source, args, context, info) => {
    // run passes no root value, so an undefined source marks the root.
    if (source === undefined || source instanceof Namespace) {
      const path = source ? `${source.path}.${info.fieldName}` : info.fieldName
      const node = answerNode(info.returnType)
      // The field "queries" gives a Namespace, and an answer field "limits" inside it asks for the
      // path "queries.limits". Only the first argument reaches the resolver, whatever its name.
      return node ? this.answer(path, node, Object.values(args)[0], context, info) : new Namespace(path)
    }
    if (source instanceof MadeUp) {
      const { field, values } = memberRule(this.schema, info.parentType)
      if (values && field === info.fieldName) return values[0]
      // The path grows with each field, and makeUp derives its numbers from it, so the same field
      // gets the same number on every asking.
      return makeUp(info.returnType, info.fieldName, `${source.path}.${info.fieldName}`, this.madeUpFor(context))
    }
    // Spares ts and data, whose parent is the answer node; otherwise a nullable data would itself
    // be null and the fields below it would never be reached.
    if (context?.hasNulls && !isNonNullType(info.returnType) && !answerNode(info.parentType)) return null
    const value = (source as Record<string, unknown>)[info.fieldName]
    // A null is accepted as a value; only a missing one is reported, and the engine then treats it
    // as null.
    if (value === undefined) {
      this.reportOnce(`"${info.operation.name?.value}": the answer lacks "${info.parentType.name}.${info.fieldName}".`)
    }
    return value
  }

  private async answer(
    path: string,
    node: GraphQLObjectType,
    input: unknown,
    context: RunContext,
    { operation }: GraphQLResolveInfo,
  ): Promise<unknown> {
    const resolver = this.resolvers.get(path) as ((call: Call) => unknown) | undefined
    if (resolver) {
      // Resolvers may be plain or async. What they throw reaches explain as the originalError of a
      // GraphQLError.
      const data = await resolver(createCall(this.world, context.session, context.language, input))
      return { ts: this.world.now(), data: data ?? null }
    }
    context.isMadeUp = true
    this.reportOnce(`"${operation.name?.value}" (${path}) gets made-up data: no area answers it yet.`)
    const type = node.getFields()['data']?.type
    return { ts: this.world.now(), data: type && makeUp(type, 'data', path, this.madeUpFor(context)) }
  }

  private madeUpFor({ language }: RunContext): MadeUpContext {
    return { schema: this.schema, now: this.world.now(), language }
  }

  private explain(error: GraphQLError, { name }: Operation, language: Language): ErrorAnswer {
    const cause = error.originalError
    if (cause instanceof Refusal) {
      const { code, text, more } = cause
      const message = inLanguage(text, language)
      // The refusal's extras are spread first, so they cannot replace errorCode, message or
      // classification.
      return {
        message: 'refused',
        extensions: { ...more, errorCode: code, message, classification: 'DataFetchingException' },
      }
    }
    // An error without a path belongs to no field, as when the variables do not fit their types.
    if (!error.path) return invalid(withoutValues(error.message))
    this.world.log(`"${name}" failed: ${cause?.stack ?? error.message}`)
    return {
      message: error.message,
      extensions: { errorCode: 'TECH', message: failed[language], classification: 'DataFetchingException' },
    }
  }

  private isKnown(path: string): boolean {
    let type: GraphQLOutputType | null | undefined = this.schema.getQueryType()
    for (const name of path.split('.')) {
      const named: GraphQLNamedType | undefined = getNamedType(type)
      // After the first unknown name the type stays undefined for the rest of the path, and the
      // result is false.
      type = isObjectType(named) ? named.getFields()[name]?.type : undefined
    }
    return answerNode(type) !== undefined
  }

  private reportOnce(line: string): void {
    if (this.reported.has(line)) return
    this.reported.add(line)
    this.world.log(line)
  }
}

const failed = { ru: 'Что-то пошло не так. Попробуйте ещё раз', en: 'Something went wrong. Try again' }

function withRoot(root: string, resolvers: Record<string, Resolver>): [string, Resolver][] {
  return Object.entries(resolvers).map(([path, resolver]) => [`${root}.${path}`, resolver])
}

/** The engine quotes the input that it refuses, and that may hold a password. */
function withoutValues(message: string): string {
  // If the engine says: got invalid value "x" at "options.amount"; Int cannot represent it, then
  // all that remains is: "options.amount" does not fit its type.
  const [, quoted] = message.split(' got invalid value ')
  if (quoted === undefined) return message
  const [, place = 'options'] = / at "([\w.[\]]+)"; /.exec(quoted) ?? []
  // A complaint that begins with a field's name, such as one about a missing required field, is
  // passed on from there without the quoted input before it.
  return /; (Field "\w+" .*)$/.exec(quoted)?.[1] ?? `"${place}" does not fit its type.`
}

export function invalid(message: string): ErrorAnswer {
  return { message, extensions: { message, classification: 'ValidationError' } }
}

/** The type of an operation's field: it alone holds the time stamp and the data side by side. */
function answerNode(type: GraphQLOutputType | null | undefined): GraphQLObjectType | undefined {
  const named = getNamedType(type)
  if (!isObjectType(named)) return undefined
  const fields = named.getFields()
  return 'ts' in fields && 'data' in fields ? named : undefined
}
