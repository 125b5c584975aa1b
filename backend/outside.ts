import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http'
import { createServer as createSecureServer } from 'node:https'
import type { AddressInfo } from 'node:net'
import { Content } from './answer.ts'
import type { Language } from './demo.ts'
import { send } from './http.ts'

export interface Certificate {
  key: string
  cert: string
}

/** The site of all other companies: a port of its own, opened when somebody is first sent there. */
export class OutsideSite {
  answer: (request: IncomingMessage) => Promise<Content> = () =>
    Promise.resolve(new Content('text/plain', 'Nobody is in yet.', 503))
  private opened: Promise<Server> | undefined
  private isClosed = false

  constructor(private readonly certificate?: Certificate) {}

  async address(): Promise<string> {
    // A request that is still under way would open a port that nobody closes.
    if (this.isClosed) throw new Error('The back end has been closed.')
    this.opened ??= this.open()
    const { port } = (await this.opened).address() as AddressInfo
    return `${this.certificate ? 'https' : 'http'}://127.0.0.1:${port}`
  }

  async close(): Promise<void> {
    this.isClosed = true
    const server = await this.opened
    if (!server) return
    server.closeAllConnections()
    await new Promise((resolve) => server.close(resolve))
  }

  private open(): Promise<Server> {
    const handle = (request: IncomingMessage, response: ServerResponse) =>
      void this.answer(request).then((content) => send(request, response, content))
    const server = this.certificate ? createSecureServer(this.certificate, handle) : createServer(handle)
    // The site alone must not keep the process alive: every application opens it, by asking for its configuration.
    server.unref()
    return new Promise((resolve, reject) => server.once('error', reject).listen(0, '127.0.0.1', () => resolve(server)))
  }
}

export function escapeHtml(text: string): string {
  return text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`)
}

/** A plain page in nobody's colours, so that it is never taken for the application. */
export function outsidePage(title: string, markup: string, language: Language): Content {
  return new Content(
    'text/html; charset=utf-8',
    `<!doctype html>
<html lang="${language}">
<meta name="viewport" content="width=device-width, initial-scale=1">
<link rel="icon" href="data:,">
<title>${escapeHtml(title)}</title>
<style>
  body { margin: 0; padding: 24px; font: 16px/1.4 system-ui, sans-serif; color: #1c2430; background: #f3f5f8 }
  h1 { font-size: 20px }
  button, .button { display: block; box-sizing: border-box; width: 100%; margin-top: 12px; padding: 14px; border: 0;
    border-radius: 8px; font: inherit; text-align: center; text-decoration: none; color: #fff; background: #2f5bb7 }
</style>
<script>
  // A phone sees which page its browser window shows; the frame that stands in for that window has to be told.
  if (parent !== window) parent.postMessage({ arrivedAt: location.href }, '*')
</script>
<main><h1>${escapeHtml(title)}</h1>${markup}</main>
</html>`,
  )
}
