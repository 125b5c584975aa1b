import { Timer } from '@/core/async'
import { isPrerendering } from '@/core/env'
import { isRecord } from '@/core/guards'
import { DebugLogger, logger } from '@/core/logging'
import type { TextSocket } from '@/device/phone'
import { shallowReactive } from 'vue'

export type MessageSocket = Pick<TextSocket, 'addEventListener' | 'send' | 'close'>

export interface SubscriptionRequest {
  readonly query: string
  readonly variables: Readonly<Record<string, unknown>>
}

export interface ConnectionOptions {
  /** Opens a socket to the server of this moment. */
  openSocket(): MessageSocket
  onMessage(name: string, data: unknown): void
}

const checkInterval = 1000
const longestSilence = { beforeAcknowledgement: 15_000, afterKeepAlive: 30_000 }
const waitAfterLoss = { first: 1000, longest: 30_000 }

function readMessage(text: unknown): Record<string, unknown> {
  try {
    const message: unknown = JSON.parse(String(text))
    return isRecord(message) ? message : {}
  } catch {
    return {}
  }
}

/**
 * One socket for all subscriptions. It is open while any is wanted.
 *
 *   closed ──▶ opened ──▶ acknowledged: subscriptions run
 *     ▲           │             │
 *     └── wait ◀──┴── lost ◀────┘
 */
export class SubscriptionConnection {
  /** The subscriptions whose messages arrive at the moment. */
  readonly running = shallowReactive(new Set<string>())
  private readonly debug = DebugLogger.create({ namespace: 'subscriptions' })
  private wanted: ReadonlyMap<string, SubscriptionRequest> = new Map()
  /** What the server refused or ended; the next connection tries it again. */
  private readonly failed = new Set<string>()
  private socket: MessageSocket | undefined
  private isOpen = false
  private isAcknowledged = false
  private isKeptAlive = false
  private heardAt = 0
  private losses = 0
  private retryAt = 0
  private timer = 0

  constructor(private readonly options: ConnectionOptions) {}

  /** Starts and stops what is no longer the same as before, and opens or closes the socket for it. */
  want(wanted: ReadonlyMap<string, SubscriptionRequest>): void {
    this.wanted = wanted
    for (const name of this.running) {
      if (wanted.has(name)) continue
      this.running.delete(name)
      this.send({ type: 'stop', id: name })
    }
    if (wanted.size === 0) return this.close()
    this.timer ||= Timer.setInterval(() => this.check(), checkInterval)
    if (this.isAcknowledged) this.startWanted()
    else if (!this.socket && performance.now() >= this.retryAt) this.open()
  }

  /** Ends the connection; the next one carries the cookies that the web view holds then. */
  close(): void {
    Timer.clearInterval(this.timer)
    this.timer = 0
    const { socket } = this
    if (socket && !this.isOpen) {
      // Browsers complain of a socket that is closed during its handshake.
      socket.addEventListener('open', () => socket.close())
      this.socket = undefined
    } else if (socket) this.send({ type: 'connection_terminate' })
    this.drop()
    this.retryAt = 0
  }

  private open(): void {
    if (isPrerendering()) return
    this.heardAt = Date.now()
    try {
      const socket = this.options.openSocket()
      this.socket = socket
      // A socket that was given up may go on talking.
      const whileUsed =
        <Event>(handle: (event: Event) => void) =>
        (event: Event): void => {
          if (this.socket === socket) handle(event)
        }
      socket.addEventListener(
        'open',
        whileUsed(() => {
          this.isOpen = true
          this.send({ type: 'connection_init', payload: {} })
        }),
      )
      socket.addEventListener(
        'message',
        whileUsed(({ data }) => this.receive(data)),
      )
      socket.addEventListener(
        'close',
        whileUsed(() => this.lose()),
      )
      socket.addEventListener(
        'error',
        whileUsed(() => this.lose()),
      )
    } catch (reason) {
      this.debug.log('The socket cannot be opened:', reason)
      this.lose()
    }
  }

  private drop(): void {
    const { socket } = this
    this.socket = undefined
    this.isOpen = false
    this.isAcknowledged = false
    this.isKeptAlive = false
    this.running.clear()
    socket?.close()
  }

  private lose(): void {
    this.drop()
    this.retryAt = performance.now() + Math.min(waitAfterLoss.first * 2 ** this.losses, waitAfterLoss.longest)
    this.losses += 1
  }

  private check(): void {
    // `Date.now()` goes on while the phone sleeps; a clock that was set back must not hide a dead socket.
    const silence = Math.abs(Date.now() - this.heardAt)
    if (!this.socket) {
      // To the nearest check: a timer that is a little early must not cost a whole interval.
      if (performance.now() > this.retryAt - checkInterval / 2) this.open()
    } else if (!this.isAcknowledged) {
      if (silence >= longestSilence.beforeAcknowledgement) this.lose()
    } else if (this.isKeptAlive && silence >= longestSilence.afterKeepAlive) {
      this.lose()
    }
  }

  private send(message: object): boolean {
    try {
      this.socket?.send(JSON.stringify(message))
      return true
    } catch (reason) {
      this.debug.log('The socket refuses a message:', reason)
      return false
    }
  }

  private receive(text: unknown): void {
    const { type, id, payload } = readMessage(text)
    if (this.isAcknowledged) this.heardAt = Date.now()
    if (type === 'connection_ack') this.acknowledge()
    else if (type === 'ka') this.isKeptAlive = true
    else if (type === 'connection_error') this.lose()
    else if (type === 'reconnect') this.reconnect()
    else if (typeof id !== 'string' || !this.running.has(id)) this.debug.log('Ignored message:', text)
    else if (type === 'data' && isRecord(payload)) this.options.onMessage(id, payload['data'])
    else if (type === 'error' || type === 'complete') this.fail(id)
    else this.debug.log('Ignored message:', text)
  }

  private acknowledge(): void {
    this.isAcknowledged = true
    this.heardAt = Date.now()
    this.losses = 0
    this.failed.clear()
    this.startWanted()
  }

  private reconnect(): void {
    this.close()
    this.want(this.wanted)
  }

  private startWanted(): void {
    for (const [name, payload] of this.wanted) {
      if (this.running.has(name) || this.failed.has(name)) continue
      this.running.add(name)
      if (!this.send({ type: 'start', id: name, payload })) this.fail(name)
    }
  }

  private fail(name: string): void {
    this.running.delete(name)
    this.failed.add(name)
    logger.warn(`[WebSocket] Failed to subscribe to event: ${name}. Fallback to polling.`)
  }
}
