import { JsonUtils } from '@/core/async'
import { toError, toLogData, toLogText } from '@/core/errors'
import { isFunction } from '@/core/guards'
import { DebugFlag, DebugLogger, isDebugEnabled } from '@/core/logging'
import { randomUuid } from '@/core/utils/text'
import { isSameOrigin, readMessage, type PostMessageBusMessage } from './message'

/** Any value whose string form is the event's name. */
interface NamedEvent {
  toString: () => string
}

/** The payload comes from another page: look at it before you use it. */
export type PostMessageCallback = (payload: unknown) => void

export interface PostMessageBusOptions {
  /** The bus's own name. */
  initiator: string
  /** The frame, popup, parent or opener at the other end. */
  target: Window
  /** The origin of the other end's page. "*" is any page: only for a frame that cannot know who holds it. */
  targetOrigin: string
  /** Accepts the messages of this origin, from whichever window, and no others. */
  allowMessagesFromDomain?: string | undefined
  /** Every window may speak to this bus. What it then hears must not be trusted with anything. */
  skipSourceCheck?: boolean | undefined
  /** Also hears what the page itself has posted. */
  isP2P?: boolean | undefined
}

let ownClientId: string | undefined

/** A channel of named events to one other window. Make one for each window, and dispose of it with the window. */
export class PostMessageBus {
  private readonly clientId = (ownClientId ??= randomUuid())
  private readonly side = window.parent === window ? 'parent' : 'child'
  private readonly callbacks = new Map<string, PostMessageCallback[]>()
  private readonly isDebug = isDebugEnabled(DebugFlag.POST_MESSAGE)
  private readonly debug = DebugLogger.create({
    namespace: 'post-message-bus',
    debugEnabledKey: DebugFlag.POST_MESSAGE,
  })
  private readonly listener = (event: MessageEvent<unknown>) => this.handleMessage(event)

  constructor(protected readonly options: PostMessageBusOptions) {
    window.addEventListener('message', this.listener)
    this.log(`new post message bus created by ${options.initiator} initiator`)
  }

  on(event: NamedEvent, callback: PostMessageCallback): void {
    const eventName = event.toString()
    this.log('starting event listener')
    this.log(`for event "${eventName}"`)
    this.log(`at ${new Date().toISOString()}`)
    this.callbacks.set(eventName, [...(this.callbacks.get(eventName) ?? []), callback])
  }

  /** Removes one registration; false when there is none. */
  off(event: NamedEvent, callback: PostMessageCallback): boolean {
    const eventName = event.toString()
    const callbacks = this.callbacks.get(eventName) ?? []
    const place = callbacks.indexOf(callback)
    if (place < 0) return false
    this.callbacks.set(
      eventName,
      callbacks.filter((_, index) => index !== place),
    )
    return true
  }

  /** False when the message did not go out. */
  emit(event: NamedEvent, payload?: unknown): boolean {
    const { initiator, target, targetOrigin } = this.options
    const eventName = event.toString()
    try {
      if (!isFunction(target.postMessage)) return false
      this.log(`emit event "${eventName}"`)
      this.log(() => `with payload: ${payload ? JsonUtils.stringify(toLogData(payload)) : 'none'}`)
      this.log(`at ${new Date().toISOString()}`)
      const { clientId } = this
      const message: PostMessageBusMessage = { isSendWithPostMessageBus: true, eventName, initiator, clientId, payload }
      target.postMessage(message, this.side === 'parent' ? targetOrigin : '*')
      return true
    } catch (failure) {
      const { message, stack = '' } = toError(failure)
      console.error(toLogText(`Error while emitting postMessage. eventName: ${eventName} ${message}`), toLogText(stack))
      return false
    }
  }

  dispose(): void {
    window.removeEventListener('message', this.listener)
    this.log(`post message bus for ${this.options.initiator} initiator disposed`)
  }

  checkEvent({ origin, source }: MessageEvent<unknown>): boolean {
    const { allowMessagesFromDomain } = this.options
    return allowMessagesFromDomain
      ? isSameOrigin(origin, allowMessagesFromDomain)
      : this.checkEventOrigin(origin, source)
  }

  checkEventOrigin(origin: string, source: MessageEventSource | null): boolean {
    const { skipSourceCheck, target, targetOrigin } = this.options
    if (skipSourceCheck) return true
    if (source !== target) return false
    return this.side === 'child' || targetOrigin === '*' || isSameOrigin(origin, targetOrigin)
  }

  handleMessage(event: MessageEvent<unknown>): void {
    const message = readMessage(event.data)
    if (!message || !this.checkEvent(event)) return
    // Frames may post back what they get; only messages of a bus tell whose they are.
    if (message.clientId === this.clientId && !this.options.isP2P) return

    for (const callback of this.callbacks.get(message.eventName) ?? []) {
      try {
        callback(message.payload)
      } catch (failure) {
        const { message: text, stack = '' } = toError(failure)
        console.warn(toLogText(`Error happened inside originEventCallback. ${text}`), toLogText(stack))
      }
    }
  }

  /** A developer's trace, for buses that were made while its switch was on. */
  log(...parts: unknown[]): void {
    if (this.isDebug) this.debug.log(`[${this.side} in target origin: ${this.options.targetOrigin}]`, ...parts)
  }
}
