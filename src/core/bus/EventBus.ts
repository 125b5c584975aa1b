import { JsonUtils } from '@/core/async'
import { toError } from '@/core/errors'
import { DebugLogger, isDebugEnabled, logger } from '@/core/logging'
import { Emitter, type Handler } from './Emitter'
import type { BusEvent, PayloadOf } from './events'

type OneOrMany<Event> = Event | readonly Event[]
/** A payload without required members may be left out; its handlers then get an empty record. */
type Details<Payload> = {} extends Payload ? [payload?: Payload] : [payload: Payload]

/** In the order in which they are replayed: an event emitted during the start also reaches those who subscribed later. */
const callTypes = ['on', 'once', 'off', 'emit'] as const

interface QueuedCall {
  type: (typeof callTypes)[number]
  events: readonly BusEvent[]
  carryOut: () => void
}

function toList<Event>(events: OneOrMany<Event> | undefined): readonly Event[] {
  if (events === undefined) return []
  return Array.isArray(events) ? (events as readonly Event[]) : [events as Event]
}

const now = () => new Date().toISOString()

/**
 * The one channel between stores, screens and the shell. Until the start-up switches it on, calls wait in a queue, so
 * that stores may subscribe while they are being built.
 */
export class EventBus {
  readonly logPrefix = '[event-bus]'
  initialized = false
  private readonly emitter = new Emitter()
  private queue: QueuedCall[] = []
  private readonly debug = isDebugEnabled()
  private readonly logger = DebugLogger.create({ namespace: 'events-bus' })

  initialize(): void {
    if (this.initialized) return
    this.log('initialization')
    this.initialized = true
    this.runQueue()
  }

  getEmitter(): Emitter {
    return this.emitter
  }

  /** Without a handler: every handler of these events. */
  off<Event extends BusEvent>(events?: OneOrMany<Event>, handler?: Handler<PayloadOf<Event>>): void {
    const list = toList(events)
    if (!this.initialized) {
      this.addQueue({ type: 'off', events: list, carryOut: () => this.off(events, handler) })
      return
    }
    if (list.length === 0) throw new Error('Removing all events is not allowed')
    this.removeEventsByEvent(list, handler)
  }

  on<Event extends BusEvent>(events: OneOrMany<Event>, handler: Handler<PayloadOf<Event>>): void {
    const list = toList(events)
    if (!this.initialized) {
      this.addQueue({ type: 'on', events: list, carryOut: () => this.on(events, handler) })
      return
    }
    for (const { key } of list) {
      this.log(() => `starting event listener for event "${key}" at ${now()}`)
      this.emitter.on(key, handler)
    }
  }

  once<Event extends BusEvent>(events: OneOrMany<Event>, handler: Handler<PayloadOf<Event>>): void {
    const list = toList(events)
    if (!this.initialized) {
      this.addQueue({ type: 'once', events: list, carryOut: () => this.once(events, handler) })
      return
    }
    for (const { key } of list) {
      this.log(() => `starting one time listener for event "${key}" at ${now()}`)
      this.emitter.once(key, handler)
    }
  }

  /** Returns after every handler has run; a handler that fails ends the emission, and the caller gets the failure. */
  emit<Payload>(event: BusEvent<Payload>, ...details: Details<Payload>): void {
    if (!this.initialized) {
      this.addQueue({ type: 'emit', events: [event], carryOut: () => this.emit(event, ...details) })
      return
    }
    const [payload = {}] = details
    this.log(() => `emitting event "${event.key}" with payload:\n          ${toTraceText(payload)} at ${now()}`)
    this.emitter.emit(event.key, payload)
  }

  removeEventsByEvent(events: readonly BusEvent[], handler?: Handler): void {
    try {
      for (const { key } of events) {
        this.log(() => `removing event listener for the event "${key}" at ${now()}`)
        this.emitter.off(key, handler)
      }
    } catch (failure) {
      logger.error(new Error(`${this.logPrefix}, Can't unsubscribe ${toError(failure).message}`))
    }
  }

  /** One call that fails takes nothing from the others: they belong to other stores and screens. */
  runQueue(): void {
    const calls = this.queue
    this.queue = []
    for (const type of callTypes) {
      for (const call of calls) {
        if (call.type !== type) continue
        try {
          call.carryOut()
        } catch (failure) {
          logger.error(`${this.logPrefix}, a delayed "${type}" has failed`, toError(failure))
        }
      }
    }
  }

  addQueue(call: QueuedCall): void {
    this.queue.push(call)
    if (call.events.length === 0) this.log(() => `delay "${call.type}" handler at ${now()}`)
    for (const { key } of call.events) this.log(() => `delay "${call.type}" handler for "${key}" event at ${now()}`)
  }

  /** A function is called for its string only while the trace is switched on. */
  log(...parts: unknown[]): void {
    if (this.debug) this.logger.log(this.logPrefix, ...parts)
  }
}

/** Clicks and other payloads may hold circular references; the trace then shows less, and the event still goes out. */
function toTraceText(payload: unknown): string {
  return JsonUtils.stringify(payload, { circular: true, defaultValue: '' })
}

let bus: EventBus | undefined

export function useEventsBus(): EventBus {
  return (bus ??= new EventBus())
}

/** The next use makes a new bus; for tests, which share their page. */
export function resetEventsBus(): void {
  bus = undefined
}
