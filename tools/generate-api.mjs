// Makes the typed request functions, enumerations and record types of src/api/generated
// from the schema (src/api/schema) and the documents (src/api/operations).
import {
  buildASTSchema,
  concatAST,
  getNamedType,
  GraphQLError,
  isEnumType,
  isInputObjectType,
  Kind,
  parse,
  print,
  Source,
  stripIgnoredCharacters,
  typeFromAST,
  validate,
} from 'graphql'
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { dirname, join, relative, sep } from 'node:path'
import { fileURLToPath } from 'node:url'
import { ApiTypes } from './api-types.mjs'

/**
 * Taken from the place of this script, so the generator works from any current folder.
 */
const root = join(dirname(fileURLToPath(import.meta.url)), '..')
const header = '// Made by tools/generate-api.mjs from the schema and the documents. Changes here are lost.\n'

/** Enumerations that the application already has under another name; both names mean one type. */
const sharedEnums = { ServerLogLevel: { name: 'LogLevel', from: '@/core/errors/LogLevel' } }

/** Its message has a line for each fault, with file, line and column. */
class InvalidDocumentError extends Error {
  name = 'InvalidDocumentError'
}

/** Writes src/api/generated from the schema and the documents; throws when a document does not fit the schema. */
export function generateApi(api = join(root, 'src/api')) {
  const schema = buildASTSchema(readGraphqlFiles(join(api, 'schema')))
  const documents = readDocuments(join(api, 'operations'), schema)
  // Reading and checking come first, and all texts are made in memory. A faulty document therefore
  // throws before anything in `generated` is touched.
  writeFolder(join(api, 'generated'), writeModules(schema, documents))
}

/** The generated code as one module, to be loaded in place of generated/index.ts. */
export function joinApi(api = join(root, 'src/api')) {
  // Reads what `generateApi` has left on disk and generates nothing itself.
  const folder = join(api, 'generated')
  // Fragments must come first: the operations join these constants into their text as soon as the
  // module is evaluated. The files index.ts and types.ts are not read.
  const names = ['fragments', 'enums', 'operations'].flatMap((part) =>
    readdirSync(join(folder, part)).map((name) => join(part, name)),
  )
  const texts = [...names, 'subscriptions.ts'].map((name) => readFileSync(join(folder, name), 'utf8'))
  // The parts now share one scope, so their own one-line imports go, and the one for
  // `requestFunction` is put back once. Lines that begin with `export ... from` stay.
  return `import { requestFunction } from '../requestFunction'\n${texts.join('').replace(/^import .*\n/gm, '')}`
}

/**
 * Validates all documents as one, so an operation may use a fragment from another file, and a name
 * used twice is found across files.
 */
function readDocuments(folder, schema) {
  const ast = readGraphqlFiles(folder)
  stopOnErrors(validate(schema, ast, undefined, { maxErrors: 20 }))
  const fragments = new Map()
  const operations = []
  for (const definition of ast.definitions) {
    if (definition.kind === Kind.FRAGMENT_DEFINITION) fragments.set(definition.name.value, definition)
    else operations.push(definition)
  }
  // Reads and writes both count as `query` here; the first field, "queries" or "mutations", tells
  // them apart. Subscriptions do not have to keep the conventions below.
  const requests = operations.filter(({ operation }) => operation === 'query')
  // Runs only after the schema check has passed, so the convention checks can rely on known fields
  // and types.
  stopOnErrors(requests.flatMap((operation) => conventionErrors(operation, schema)))
  return { fragments, requests, subscriptions: operations.filter(({ operation }) => operation === 'subscription') }
}

function readGraphqlFiles(folder) {
  const files = readdirSync(folder).filter((name) => name.endsWith('.graphql'))
  // Sorted, so that the order of definitions does not depend on how the file system lists the
  // folder.
  const parsed = files.sort().map((name) => {
    const path = join(folder, name)
    try {
      // The name given to the source is what messages show: the path from the root, with forward
      // slashes on every system.
      return parse(new Source(readFileSync(path, 'utf8'), relative(root, path).split(sep).join('/')))
    } catch (error) {
      // A syntax error ends the reading at the first faulty file. Other errors, such as an
      // unreadable file, pass unchanged.
      throw error instanceof GraphQLError ? new InvalidDocumentError(describe(error), { cause: error }) : error
    }
  })
  return concatAST(parsed)
}

function stopOnErrors(errors) {
  if (errors.length > 0) throw new InvalidDocumentError(errors.map(describe).join('\n'))
}

function describe({ message, source, locations }) {
  // Only the first place is named. An error without a place gives its bare message.
  const place = locations?.[0]
  return place ? `${source.name}:${place.line}:${place.column}: ${message}` : message
}

/** What the client relies on in every document, beyond the schema. */
function conventionErrors(operation, schema) {
  const name = operation.name.value
  const variables = operation.variableDefinitions ?? []
  const { path, selected } = answerPath(operation)
  const isRead = path[0]?.name?.value === 'queries'
  // Looks through "!" and lists to the type itself. Without a variable this is undefined, and the
  // check for "ts" does not apply.
  const input = variables[0] && getNamedType(typeFromAST(schema, variables[0].type))
  const dataName = `${upperFirst(name)}Data`
  // Pairs of a condition and its message. All are tested, so one run names every broken convention
  // of an operation.
  const faults = [
    [schema.getType(dataName), `The schema has a type "${dataName}" of its own. Rename the operation "${name}".`],
    [
      variables.some(({ variable }) => variable.name.value !== 'options'),
      `"${name}" may declare only the variable $options: callers can give nothing else.`,
    ],
    [
      path.length < 3 || selected.length !== 2 || !selected.includes('ts') || !selected.includes('data'),
      `"${name}" must lead through "queries" or "mutations" to one field that selects "ts" and "data".`,
    ],
    [
      isRead && isInputObjectType(input) && !input.getFields().ts,
      `The client adds "ts" to the input of every read. Give "${input?.name}" that member.`,
    ],
  ]
  // Passing the operation as the node gives the error the file, line and column where that
  // operation begins.
  return faults.flatMap(([isFault, message]) => (isFault ? new GraphQLError(message, { nodes: operation }) : []))
}

/** Follows the only field of each level down to the fields "ts" and "data". */
function answerPath(operation) {
  // For `queries { rules { getRules { ts data } } }` the path holds queries, rules and getRules,
  // and `selected` is ["ts", "data"]. A chain that ends in a single field without a selection
  // leaves `selected` empty.
  const path = []
  let level = operation.selectionSet.selections
  while (level?.length === 1) {
    path.push(level[0])
    level = level[0].selectionSet?.selections
  }
  return { path, selected: level?.map((selection) => selection.name?.value) ?? [] }
}

/** The fragments of a document, each once, in the order in which it first needs them. */
function neededFragments(operation, fragments) {
  const names = new Set()
  const collect = ({ selectionSet }) => {
    for (const selection of selectionSet?.selections ?? []) {
      if (selection.kind !== Kind.FRAGMENT_SPREAD) collect(selection)
      else if (!names.has(selection.name.value)) {
        // Noted before its own content is searched, so an outer fragment precedes those it uses,
        // and one met again is not searched twice.
        names.add(selection.name.value)
        collect(fragments.get(selection.name.value))
      }
    }
  }
  collect(operation)
  return [...names]
}

/**
 * The printer breaks long argument lists over several lines. Once line breaks have become single
 * spaces, the last two steps turn `( a: 1 )` into `(a: 1)`.
 */
const oneLine = (node) => print(node).replace(/\s+/g, ' ').replaceAll('( ', '(').replaceAll(' )', ')')
const upperFirst = (name) => name[0].toUpperCase() + name.slice(1)

/** One module for each operation, so that a page brings only the documents that it sends. */
function writeModules(schema, { fragments, requests, subscriptions }) {
  const types = new ApiTypes(schema, fragments)
  const files = new Map()
  const add = (name, ...lines) => files.set(name, `${header}${lines.join('\n')}\n`)

  for (const [name, definition] of fragments) {
    // The text begins with a space because operations append it directly to their own closing
    // brace or to another fragment's.
    add(`fragments/${name}.ts`, `export const ${name} = ${quote(` ${oneLine(definition)}`)}`)
  }
  for (const operation of requests) add(`operations/${operation.name.value}.ts`, writeRequest(operation))
  add('subscriptions.ts', writeSubscriptions())
  for (const type of Object.values(schema.getTypeMap())) {
    if (isEnumType(type) && !type.name.startsWith('__')) add(`enums/${type.name}.ts`, writeEnum(type))
  }
  add('types.ts', types.declarations())
  // The index leaves out the fragments, which the operation modules import by themselves. The hash
  // still covers them, so a change in a fragment alone also changes index.ts.
  const visible = [...files.keys()].filter((name) => !name.startsWith('fragments/'))
  // Whoever keeps a joined copy learns from this line that some module has changed.
  const state = createHash('sha256')
    .update([...files.values()].join(''))
    .digest('hex')
  add('index.ts', `// State ${state}`, ...visible.map((name) => `export * from './${name.slice(0, -3)}'`))
  return files

  function writeRequest(operation) {
    const name = operation.name.value
    const [variable] = operation.variableDefinitions ?? []
    const { path } = answerPath(operation)
    // Follows the path through the schema, from the query type by way of each field's type, to the
    // type that holds "ts" and "data". `getNamedType` removes "!" and lists on the way, since only
    // the bare type has fields.
    const node = path.reduce(
      (type, field) => getNamedType(type.getFields()[field.name.value].type),
      schema.getQueryType(),
    )
    const data = types.selected(
      node.getFields().data.type,
      path.at(-1).selectionSet.selections.filter((field) => field.name.value === 'data'),
    )
    const input = variable ? types.whole(typeFromAST(schema, variable.type)) : 'Record<string, never>'
    // `$options: X!` makes the input compulsory. A variable without "!", or no variable at all,
    // gives the kind without input.
    const kind = variable?.type.kind === Kind.NON_NULL_TYPE ? 'RequestWithInput' : 'RequestWithoutInput'
    const dataName = `${upperFirst(name)}Data`
    const answerName = `${upperFirst(name)}Answer`
    // Wraps from the inside out: for getRules the result is `{ queries: { rules: { getRules:
    // AnswerNode<GetRulesData> } } }`.
    const answer = path.reduceRight((inner, field) => `{ ${field.name.value}: ${inner} }`, `AnswerNode<${dataName}>`)
    // Used twice below: for the imports, and for the sum of texts that makes the full document.
    // The PURE mark in the template lets a bundler drop a request that nobody uses.
    const needed = neededFragments(operation, fragments)
    return `import type { AnswerNode } from '../../client/types'
import { requestFunction, type ${kind} } from '../../requestFunction'
${needed.map((fragment) => `import { ${fragment} } from '../fragments/${fragment}'\n`).join('')}${types.imports(`${input} ${data}`, '..')}
export type ${dataName} = ${data}
export type ${answerName} = ${answer}

export const ${name}: ${kind}<${input}, ${answerName}, ${dataName}> = /* @__PURE__ */ requestFunction(
  ${[quote(oneLine(operation)), ...needed].join(' + ')},
)`
  }

  function writeSubscriptions() {
    const messages = subscriptions.map((operation) => {
      // Validation allows a subscription only one root field, so the first is the whole message.
      const [field] = operation.selectionSet.selections
      const { type } = schema.getSubscriptionType().getFields()[field.name.value]
      // The shortened text still has a space between a name and a following spread, which GraphQL
      // does not need.
      const text = quote(stripIgnoredCharacters(print(operation)).replaceAll(' ...', '...'))
      return { name: operation.name.value, type: types.selected(type, [field]), text }
    })
    return `${types.imports(messages.map(({ type }) => type).join(' '), '.')}
/** What each subscription pushes, under the name of the subscription. */
export interface SubscriptionMessages {
${messages.map(({ name, type }) => `  ${name}: ${type}`).join('\n')}
}

export const subscriptionDocuments: Readonly<Record<keyof SubscriptionMessages, string>> = {
${messages.map(({ name, text }) => `  ${name}: ${text},`).join('\n')}
}`
  }
}

/**
 * Backslashes must be doubled first, or those added before the quotes would be doubled too. For
 * example, `it's` becomes `'it\'s'`. Line breaks are not escaped, so callers pass a text of one
 * line.
 */
const quote = (text) => `'${text.replaceAll('\\', '\\\\').replaceAll("'", "\\'")}'`

function writeEnum(type) {
  const shared = sharedEnums[type.name]
  if (shared) return `export { ${shared.name} as ${type.name} } from '${shared.from}'`
  const members = type.getValues().map(({ name }) => `  ${name}: '${name}',\n`)
  // The constant and the type share one name: the constant holds the members, and the type is the
  // union of their string values.
  return `${type.description ? `/** ${type.description} */\n` : ''}export const ${type.name} = {\n${members.join('')}} as const
export type ${type.name} = (typeof ${type.name})[keyof typeof ${type.name}]`
}

function writeFolder(folder, files) {
  // Takes away modules that are no longer generated. Drafts end in a process number instead of
  // ".ts", so those of another process stay, and `force` accepts that another process was quicker
  // to delete a file.
  for (const name of existsSync(folder) ? readdirSync(folder, { recursive: true }) : []) {
    if (name.endsWith('.ts') && !files.has(name.split(sep).join('/'))) rmSync(join(folder, name), { force: true })
  }
  for (const [name, text] of files) {
    const path = join(folder, name)
    // An unchanged file keeps its modification time, so tools that watch the folder see only real
    // changes.
    if (existsSync(path) && readFileSync(path, 'utf8') === text) continue
    mkdirSync(dirname(path), { recursive: true })
    // Several processes may generate at once; none may read half a file.
    const draft = `${path}.${process.pid}`
    writeFileSync(draft, text)
    renameSync(draft, path)
  }
}

// Generates only when started as a program; importing the functions writes nothing.
if (process.argv[1] === fileURLToPath(import.meta.url)) {
  try {
    generateApi()
  } catch (error) {
    // A faulty document is the user's to mend, so its message is enough and the exit code reports
    // the failure. Any other error keeps its stack.
    if (!(error instanceof InvalidDocumentError)) throw error
    console.error(error.message)
    process.exitCode = 1
  }
}
