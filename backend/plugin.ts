import type { IncomingMessage } from 'node:http'
import type { Connect, HttpServer, Plugin, ViteDevServer } from 'vite'
import { runnerImport } from 'vite'
import type { Mishap } from './answering/mishaps.ts'
import type * as server from './server.ts'
import type { Backend, BackendOptions } from './server.ts'

type BackendModule = typeof server

export interface LocalBackendApi {
  /** The running back end; it starts with the first call or request. Options hold from then on, over restarts too. */
  getBackend(options?: BackendOptions): Promise<Backend>
}

/** Serves the local back end beside the client's pages, on their origin, while developing and in the preview. */
export function localBackend(): Plugin<LocalBackendApi> {
  let load: (() => Promise<BackendModule>) | undefined
  let backend: Promise<Backend> | undefined
  let mishaps: readonly Mishap[] = []
  let options: BackendOptions = {}

  const getBackend = (wanted = options) => {
    options = wanted
    if (!load) throw new Error('The local back end only runs in a dev or preview server. Start one of them first.')
    backend ??= load().then(({ Backend }) => new Backend({ ...options, mishaps, log }))
    return backend
  }

  /** The next request finds the world begun anew; what was told to go wrong still does. */
  const restart = () => {
    const old = backend
    backend = undefined
    old?.then(
      (before) => {
        mishaps = before.mishaps.all
        return before.close()
      },
      () => {},
    )
  }

  function serve(middlewares: Connect.Server, httpServer: HttpServer | null): void {
    middlewares.use((request, response, next) => {
      getBackend().then((running) => running.handle(request, response, next), next)
    })
    // Ready before the first page asks; a failure shows with every request.
    httpServer?.once('listening', () => getBackend().catch(() => {}))
    httpServer?.on('upgrade', (request: IncomingMessage, socket, head) => {
      // The dev server's own socket uses the same server.
      if (!request.headers['sec-websocket-protocol']?.startsWith('vite-')) {
        getBackend().then(
          (running) => running.upgrade(request, socket, head),
          () => socket.destroy(),
        )
      }
    })
  }

  return {
    name: 'local-backend',
    api: { getBackend },
    configureServer(server) {
      // Unit tests run in a dev server too, and start back ends of their own.
      if (process.env['VITEST']) return
      load = () => server.ssrLoadModule('/backend/server.ts') as Promise<BackendModule>
      onBackendChange(server, restart)
      serve(server.middlewares, server.httpServer)
    },
    configurePreviewServer(server) {
      load = async () => (await runnerImport<BackendModule>('/backend/server.ts', { root: server.config.root })).module
      serve(server.middlewares, server.httpServer)
    },
  }
}

function onBackendChange({ watcher, config }: ViteDevServer, restart: () => void): void {
  watcher.on('all', (_event, file) => {
    const path = file.slice(config.root.length).replaceAll('\\', '/')
    if (path.startsWith('/backend/') || path.startsWith('/src/api/schema/')) restart()
  })
}

function log(line: string): void {
  console.log(`[back end] ${line}`)
}
