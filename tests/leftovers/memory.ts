// Everything that the running application holds in memory: its stores, its modules, and what their functions close over.
import { Session } from 'node:inspector'
import { isReactive, isRef, toRaw } from 'vue'

type AnyFunction = (...values: never[]) => unknown
type Variables = Record<string, unknown>

interface RemoteProperty {
  name: string
  value?: { objectId: string; description: string; value: { scriptId: string } }
}

interface Properties {
  result: RemoteProperty[]
  internalProperties: RemoteProperty[]
}

const isFunction = (value: unknown): value is AnyFunction => typeof value === 'function'

interface Scope {
  /** The function to whose run it belongs; none for a module. */
  owner: string
  read: () => Variables
}

const objectGroup = 'leftovers'

/** JavaScript hides what a function closes over, but its debugger shows it. */
export class Inspector {
  private readonly session = new Session()
  private readonly addresses = new Map<string, string>()
  private readonly exchange: { given?: unknown; taken?: Variables } = {}
  private readonly known = new WeakMap<AnyFunction, { address: string; scopeCount: number }>()
  /** Of the function that was given last. */
  private internals: RemoteProperty[] = []

  constructor() {
    this.session.connect()
    this.session.on('Debugger.scriptParsed', ({ params }) => void this.addresses.set(params.scriptId, params.url))
    this.ask('Debugger.enable')
    Object.assign(globalThis, { inspectorExchange: this.exchange })
  }

  /** The file of a function, and how many scopes it sees. Neither changes, and asking takes its time. */
  describe(target: AnyFunction) {
    const known = this.known.get(target)
    if (known) return known
    const description = { address: this.findAddress(target), scopeCount: this.readScopes(target).length }
    this.known.set(target, description)
    return description
  }

  /** The innermost first; the last is the module's. */
  readScopes(target: AnyFunction): Scope[] {
    const scopes = this.findInternal(target, '[[Scopes]]')
    if (!scopes) return []
    return this.ask<Properties>('Runtime.getProperties', { objectId: scopes.objectId, ownProperties: true })
      .result.flatMap(({ value }) => value ?? [])
      .filter(({ description }) => /^(Closure|Block|Module)/.test(description))
      .map(({ description, objectId }) => ({
        owner: /\((.*)\)/.exec(description)?.[1] ?? '',
        read: () => {
          const functionDeclaration = 'function () { inspectorExchange.taken = this.object }'
          this.ask('Runtime.callFunctionOn', { objectId, functionDeclaration })
          return this.exchange.taken ?? {}
        },
      }))
  }

  /** Else all that was ever looked at would stay in memory. */
  letGo() {
    this.exchange.given = undefined
    this.ask('Runtime.releaseObjectGroup', { objectGroup })
  }

  private findAddress(target: AnyFunction) {
    const location = this.findInternal(target, '[[FunctionLocation]]')
    return location ? (this.addresses.get(location.value.scriptId) ?? '') : ''
  }

  private findInternal(target: AnyFunction, name: string) {
    if (this.exchange.given !== target) {
      this.exchange.given = target
      const { result } = this.ask<{ result: { objectId: string } }>('Runtime.evaluate', {
        expression: 'inspectorExchange.given',
        objectGroup,
      })
      this.internals = this.ask<Properties>('Runtime.getProperties', {
        objectId: result.objectId,
        ownProperties: true,
      }).internalProperties
    }
    return this.internals.find((property) => property.name === name)?.value
  }

  /** The session runs in this very thread, so its answers are there at once. */
  private ask<Answer>(method: string, parameters: object = {}): Answer {
    let answer: unknown
    this.session.post(method, parameters, (error, result) => {
      if (error) throw new Error(`${method}: ${error.message}`)
      answer = result
    })
    return answer as Answer
  }
}

/** Each variable with all that it holds, as text: a function that runs twice has each of its variables twice. */
export type Memory = ReadonlyMap<string, ReadonlySet<string>>

const notRead = '<not read>'

/** They hold texts, requests and handlers of everybody, or only count. */
const workingParts = new Set([
  'ApiClient',
  'EventBus',
  'LastUpdateTracker',
  'RefreshTimer',
  'RequestOrder',
  'RootStore',
  'TextCells',
])

export class MemoryReader {
  private readonly memory = new Map<string, Set<string>>()
  private readonly isOwnClass = new Map<unknown, boolean>()
  private known = new Set<unknown>()
  private waiting: AnyFunction[] = []

  constructor(
    private readonly sources: string,
    private readonly inspector: Inspector,
  ) {}

  /** Reads what the members of an object and their functions hold; a file's own variables only with its exports. */
  read(name: string, members: object, file?: string): void {
    this.known = new Set()
    // Pinia's own members begin so.
    const own = Object.entries(toRaw(members)).filter(([member]) => !/^[$_]/.test(member))
    for (const [member, value] of own) this.note(`${name} ${member}`, value)
    for (let target = this.waiting.pop(); target; target = this.waiting.pop()) {
      if (this.known.has(target)) continue
      this.known.add(target)
      this.follow(target, name, file)
    }
  }

  get result(): Memory {
    return this.memory
  }

  private follow(target: AnyFunction, root: string, ownFile: string | undefined) {
    const { address, scopeCount } = this.inspector.describe(target)
    const [, file] = address.split(this.sources)
    const isNewModule = file !== undefined && file === ownFile && !this.known.has(file)
    if (scopeCount < 2 && !isNewModule) return

    const scopes = this.inspector.readScopes(target)
    const module = scopes.pop()
    if (file === undefined) {
      // A library may have wrapped a function of ours.
      for (const { read } of scopes) this.waiting.push(...Object.values(read()).filter(isFunction))
      return
    }
    for (const { owner, read } of scopes) this.noteAll(`${root} › ${file} ${owner}`, read())
    if (isNewModule && module) {
      this.known.add(file)
      this.noteAll(file, module.read())
    }
  }

  private noteAll(place: string, variables: Variables) {
    if (this.known.has(variables)) return
    this.known.add(variables)
    for (const [name, value] of Object.entries(variables)) {
      if (name.startsWith('__vi')) continue
      // A change then tells which of many members it concerns.
      if (this.holdsState(value)) this.noteAll(`${place} ${name}`, toRaw(value))
      else this.note(`${place} ${name}`, value)
    }
  }

  private holdsState(value: unknown): value is Variables {
    const raw: unknown = toRaw(value)
    if (typeof raw !== 'object' || raw === null || isRef(raw) || this.isForeign(raw)) return false
    return isReactive(value) || Object.values(raw).some((member) => isRef(member) || isReactive(member))
  }

  private note(place: string, value: unknown) {
    // What a store shows, its functions close over as well.
    if (typeof value === 'object' && value !== null) {
      if (this.known.has(toRaw(value))) return
      this.known.add(toRaw(value))
    }
    const text = this.print(value, new Set()).replaceAll(/1[78]\d{11}|\d{4}-\d\d-\d\dT[\d:.]+Z?/g, '<time>')
    if (text === 'ƒ' || text === notRead) return
    if (!this.memory.has(place)) this.memory.set(place, new Set())
    this.memory.get(place)?.add(text)
  }

  private print(given: unknown, seen: Set<unknown>): string {
    if (isFunction(given)) {
      this.waiting.push(given)
      return 'ƒ'
    }
    if (typeof given === 'string') return JSON.stringify(given)
    if (typeof given !== 'object' || given === null) return String(given)
    const value: object = toRaw(given)
    if (seen.has(value)) return '↑'
    seen.add(value)
    const list = (items: Iterable<unknown>) => Array.from(items, (item) => this.print(item, seen)).join(', ')
    if (isRef(value)) {
      // What is computed follows from the rest.
      if ('fn' in value) return this.print(value.fn, seen)
      return '_rawValue' in value ? this.print(value._rawValue, seen) : notRead
    }
    if (Array.isArray(value)) return `[${list(value)}]`
    if (value instanceof Set) return `Set [${list(value)}]`
    if (value instanceof Map) return `Map [${list([...value])}]`
    if (value instanceof Date) return value.toISOString()
    if (value.constructor?.name === 'Timeout') return Reflect.get(value, '_destroyed') ? '0' : '<running timer>'
    if (this.isForeign(value)) return notRead
    const entries = Object.entries(Object.getOwnPropertyDescriptors(value))
      .filter(([, { get }]) => !get)
      .map(([name, { value: item }]) => `${name}: ${this.print(item, seen)}`)
    return `{${entries.join(', ')}}`
  }

  /** What a library holds is its own. */
  private isForeign(value: object) {
    // Stores and modules are read by themselves.
    if ('$id' in value || '$init' in value) return true
    const { constructor } = value
    if (!isFunction(constructor) || constructor === Object) return false
    if (workingParts.has(constructor.name)) return true
    if (!this.isOwnClass.has(constructor)) {
      this.isOwnClass.set(constructor, this.inspector.describe(constructor).address.includes(this.sources))
    }
    return !this.isOwnClass.get(constructor)
  }
}

const isEmpty = (text: string) => /^(null|undefined|""|\[]|\{}|Map \[]|Set \[])$/.test(text)
const isOff = (text: string) => text === 'false' || text === '0'

/** The part of a long text where it begins to differ. */
function cutOut(text: string, from: string) {
  let start = 0
  while (start < text.length && text[start] === from[start]) start += 1
  start = Math.max(0, start - 30)
  return `${start > 0 ? '…' : ''}${text.slice(start, start + 150)}`
}

/** What is neither as it was in one of the clean states nor empty, with the place where it is held. */
export function findChanges(memory: Memory, ...clean: Memory[]): string[] {
  return [...memory].flatMap(([place, texts]) => {
    const known = clean.flatMap((state) => [...(state.get(place) ?? [])])
    const [before] = known
    return [...texts]
      .filter((text) => !known.includes(text) && !isEmpty(text) && !(before === undefined && isOff(text)))
      .map(
        (text) => `${place}: ${before === undefined ? '' : `${cutOut(before, text)} → `}${cutOut(text, before ?? '')}`,
      )
  })
}
