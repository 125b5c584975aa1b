import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer } from 'ws'
import type { Area, SocketRoute } from '../area.ts'
import { Routes } from './routes.ts'
import type { World } from '../world.ts'

/** The sockets that areas serve themselves, each in a protocol of its own. */
export class AreaSockets {
  private readonly server = new WebSocketServer({ noServer: true, maxPayload: 64_000 })
  private readonly routes: Routes<SocketRoute>

  constructor(
    areas: readonly Area[],
    private readonly world: World,
  ) {
    this.routes = new Routes(areas.map(({ sockets }) => sockets))
  }

  /** Says whether an area has a socket at this address. */
  connect(request: IncomingMessage, socket: Duplex, head: Buffer): boolean {
    const match = this.routes.find(request.method, request.url?.split('?', 1)[0] ?? '')
    if (!match) return false
    this.server.handleUpgrade(request, socket, head, (webSocket) => {
      webSocket.on('error', () => webSocket.terminate())
      match.route(webSocket, { world: this.world, params: match.params })
    })
    return true
  }

  drop(): void {
    for (const socket of this.server.clients) socket.terminate()
  }
}
