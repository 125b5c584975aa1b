// Turns what a document selects into TypeScript types.
import {
  isAbstractType,
  isEnumType,
  isInputObjectType,
  isListType,
  isNonNullType,
  isObjectType,
  Kind,
  valueFromASTUntyped,
} from 'graphql'

const scalars = {
  String: 'string',
  Boolean: 'boolean',
  Int: 'number',
  Float: 'number',
  Long: 'number',
  JSON: 'unknown',
}

/** Writes lists and absent values around a type's own text. */
function wrap(type, absent, write) {
  if (!isNonNullType(type)) return wrapValue(type, absent, write) + absent
  return wrapValue(type.ofType, absent, write)
}
const wrapValue = (type, absent, write) =>
  isListType(type) ? `Array<${wrap(type.ofType, absent, write)}>` : write(type)

/** The values that a field has in this member of an interface only, so that a comparison tells the members apart. */
function memberMark(type, field) {
  if (field === '__typename') return `'${type.name}'`
  const directive = type.astNode?.directives.find(({ name }) => name.value === 'member')
  const [name, values] = directive?.arguments.map(({ value }) => valueFromASTUntyped(value)) ?? []
  return name === field ? values.map((value) => `'${value}'`).join(' | ') : undefined
}

/**
 * A selection that takes all of a server type becomes that type's name, so that callers meet `PendingBet` and not a
 * nameless record; any other selection is written out. Only types that some document needs are declared.
 */
export class ApiTypes {
  #schema
  #fragments
  #declared = new Map()

  constructor(schema, fragments) {
    this.#schema = schema
    this.#fragments = fragments
  }

  /** The type of what some fields of one name select; their selections are joined, as the server joins them. */
  selected(type, fields) {
    return this.#selected(type, fields).text
  }

  /** A whole type of the schema. */
  whole(type) {
    return wrap(type, ' | null', (named) => this.#name(named))
  }

  declarations() {
    const body = [...this.#declared.values()].join('\n')
    return `${this.#enumImports(body, '.')}\n${body}`
  }

  /** The import lines for all types that a text mentions. */
  imports(text, generatedFolder) {
    const records = this.#mentioned(text).filter((name) => this.#declared.has(name))
    const line = `import type { ${records.join(', ')} } from '${generatedFolder}/types'\n`
    return (records.length > 0 ? line : '') + this.#enumImports(text, generatedFolder)
  }

  #enumImports(text, generatedFolder) {
    const enums = this.#mentioned(text).filter((name) => isEnumType(this.#schema.getType(name)))
    return enums.map((name) => `import type { ${name} } from '${generatedFolder}/enums/${name}'\n`).join('')
  }

  #mentioned(text) {
    const code = text.replace(/\/\*\*.*\*\//g, '')
    return [...new Set(code.match(/(?<!['\w])[A-Z]\w*/g) ?? [])]
  }

  #selected(type, fields) {
    let isWhole = true
    const text = wrap(type, ' | null', (named) => {
      const selections = fields.flatMap(({ selectionSet }) => selectionSet?.selections ?? [])
      const records = (isAbstractType(named) ? this.#schema.getPossibleTypes(named) : [named]).map((member) =>
        isObjectType(member) ? this.#selectedRecord(member, selections) : { isWhole: true },
      )
      isWhole = records.every((record) => record.isWhole)
      return isWhole ? this.#name(named) : [...new Set(records.map((record) => record.text))].join(' | ')
    })
    return { text, isWhole }
  }

  #selectedRecord(type, selections) {
    const members = new Map()
    this.#collect(type, selections, members)
    const known = type.getFields()
    let isWhole = Object.keys(known).every((name) => members.has(name))
    const lines = []
    for (const [key, fields] of members) {
      const name = fields[0].name.value
      const mark = memberMark(type, name)
      const value = mark ? { text: mark, isWhole: true } : this.#selected(known[name].type, fields)
      isWhole &&= key === name && value.isWhole
      lines.push(`  ${key}: ${value.text.replaceAll('\n', '\n  ')}\n`)
    }
    return { text: isWhole ? this.#name(type) : `{\n${lines.join('')}}`, isWhole }
  }

  #collect(type, selections, members) {
    for (const selection of selections) {
      if (selection.kind === Kind.FIELD) {
        const key = (selection.alias ?? selection.name).value
        members.set(key, [...(members.get(key) ?? []), selection])
        continue
      }
      const { typeCondition, selectionSet } =
        selection.kind === Kind.FRAGMENT_SPREAD ? this.#fragments.get(selection.name.value) : selection
      const condition = typeCondition ? this.#schema.getType(typeCondition.name.value) : type
      const applies = condition === type || (isAbstractType(condition) && this.#schema.isSubType(condition, type))
      if (applies) this.#collect(type, selectionSet.selections, members)
    }
  }

  /** The name of a type; its declaration, with all that it mentions, is written with the first use. */
  #name(type) {
    const { name } = type
    if (scalars[name]) return scalars[name]
    if (isEnumType(type) || this.#declared.has(name)) return name
    this.#declared.set(name, '')
    if (isAbstractType(type)) {
      const members = this.#schema.getPossibleTypes(type).map((member) => this.#name(member))
      this.#declared.set(name, `export type ${name} = ${members.join(' | ')}\n`)
    } else {
      const fields = Object.values(type.getFields()).map((field) => this.#declareField(type, field))
      this.#declared.set(name, `export interface ${name} {\n${fields.join('')}}\n`)
    }
    return name
  }

  #declareField(type, field) {
    const comment = field.description ? `  /** ${field.description.replace(/\s+/g, ' ')} */\n` : ''
    if (!isInputObjectType(type)) {
      return `${comment}  ${field.name}: ${memberMark(type, field.name) ?? this.whole(field.type)}\n`
    }
    const isOptional = !isNonNullType(field.type)
    const text = wrap(field.type, ' | null', (named) => this.#name(named))
    return `${comment}  ${field.name}${isOptional ? '?' : ''}: ${text}${isOptional ? ' | undefined' : ''}\n`
  }
}
