/*
 * Keeps the open sockets of clients and sends them the data of the subscriptions they started.
 * `connect` registers a connection and routes its messages to `receive`, which starts or stops
 * operations in the connection's `started` map. `push` later walks through the connections of one
 * customer, runs each started operation that the message concerns and sends the result under the
 * client's own id. A connection leaves the set when its socket closes.
 */
import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { Kind } from 'graphql'
import { WebSocketServer, type RawData, type WebSocket } from 'ws'
import type { Customer } from '../customers.ts'
import { isRecord } from '../demo.ts'
import { parseRecord, withOrigin } from '../http.ts'
import type { Operation, Operations } from './operations.ts'
import type { Session } from '../sessions.ts'
import type { World } from '../world.ts'

interface Connection {
  readonly socket: WebSocket
  readonly request: IncomingMessage
  readonly session: Session
  /** Who was logged in when it opened; it carries nothing for anybody who comes later. */
  readonly customer: Customer | undefined
  /**
   * Keyed by the id that the client chose; `push` sends it back with the data, so that the client
   * can tell its subscriptions apart.
   */
  readonly started: Map<string, Operation>
  keepAlive?: NodeJS.Timeout
}

const keepAliveEvery = 10_000

/** The socket for pushes: clients start subscriptions by name, messages go to whoever has started one. */
export class Subscriptions {
  /**
   * The server has no port of its own: `connect` hands it the upgrade requests.
   */
  private readonly server = new WebSocketServer({ noServer: true, maxPayload: 64_000 })
  private readonly connections = new Set<Connection>()

  constructor(
    private readonly operations: Operations,
    private readonly world: World,
  ) {}

  connect(request: IncomingMessage, socket: Duplex, head: Buffer): void {
    this.server.handleUpgrade(request, socket, head, (webSocket) => {
      const session = this.world.sessions.of(request)
      const connection = { socket: webSocket, request, session, customer: session.customer, started: new Map() }
      this.connections.add(connection)
      webSocket.on('message', (data) => this.receive(connection, data))
      // An "error" event without a listener would be thrown. Terminating leads to "close", which
      // does the tidying up.
      webSocket.on('error', () => webSocket.terminate())
      webSocket.on('close', () => this.forget(connection))
    })
  }

  async push(customer: Customer, message: Readonly<Record<string, unknown>>): Promise<void> {
    for (const connection of this.connections) {
      const { session, started } = connection
      // The first test bars sockets opened by a guest or another customer, the second those whose
      // session has since logged out or changed hands.
      if (connection.customer !== customer || session.customer !== customer) continue
      for (const [id, operation] of started) {
        if (!(subscriptionName(operation) in message)) continue
        const data = await this.operations.select(operation, message)
        send(connection, { type: 'data', id, payload: { data } })
      }
    }
  }

  /** Breaks every open socket without a word. */
  drop(): void {
    for (const { socket } of this.connections) socket.terminate()
  }

  private receive(connection: Connection, data: RawData): void {
    const message = parseRecord((data as Buffer).toString())
    const id = typeof message?.['id'] === 'string' ? message['id'] : ''
    switch (message?.['type']) {
      case 'connection_init':
        send(connection, { type: 'connection_ack' })
        send(connection, { type: 'ka' })
        // A repeated init would otherwise leave the earlier timer running with nothing left to
        // clear it by.
        clearInterval(connection.keepAlive)
        connection.keepAlive = setInterval(() => send(connection, { type: 'ka' }), keepAliveEvery)
        return
      case 'start':
        return this.start(connection, id, message['payload'])
      case 'stop':
        connection.started.delete(id)
        return
      case 'connection_terminate':
        return connection.socket.close()
      default:
        send(connection, { type: 'connection_error', payload: { message: 'This message cannot be understood.' } })
    }
  }

  private start(connection: Connection, id: string, payload: unknown): void {
    const query = isRecord(payload) ? payload['query'] : undefined
    // `prepare` gives either an operation or an array of problems. A missing query counts as an
    // empty array, which leads to the default text below.
    const operation = typeof query === 'string' ? this.operations.prepare(query) : []
    const problem = Array.isArray(operation)
      ? (operation[0]?.message ?? 'A subscription needs its "query".')
      : operation.kind !== 'subscription'
        ? 'Only subscriptions go through the socket.'
        : connection.customer
          ? undefined
          : 'Nobody is logged in.'
    // There is one entry for each id, so a second start under the same id replaces the first.
    if (problem) send(connection, { type: 'error', id, payload: { message: problem } })
    else connection.started.set(id, operation as Operation)
  }

  private forget(connection: Connection): void {
    clearInterval(connection.keepAlive)
    this.connections.delete(connection)
  }
}

/**
 * Only the first selection counts: "subscription { a { b } }" gives "a", which `push` looks for
 * among the keys of its message.
 */
function subscriptionName({ definition }: Operation): string {
  const [selection] = definition.selectionSet.selections
  return selection?.kind === Kind.FIELD ? selection.name.value : ''
}

function send({ socket, request }: Connection, message: object): void {
  // The socket may close while `push` waits for a result; the message is then dropped.
  if (socket.readyState === socket.OPEN) socket.send(withOrigin(JSON.stringify(message), request))
}
