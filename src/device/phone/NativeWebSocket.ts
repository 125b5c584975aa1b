/*
 * Gives the application one kind of text socket, whether the phone or the browser carries it.
 * `NativeWebSocket` reads the session's cookies, connects through the plug-in and turns its
 * callbacks into browser events. `readyState` only moves forward, and each callback checks it, so
 * late or repeated reports from the phone change nothing. Failures end in `fail`, which leads to
 * `end`, the one place where the socket becomes closed.
 */
import { getNativeAppConfig, getPhonePlugins, inTime, type PhoneSocket } from '@/device/plugins'

type SocketEvents = Pick<WebSocketEventMap, 'open' | 'message' | 'close' | 'error'>
type Handler<Name extends keyof SocketEvents> = ((event: SocketEvents[Name]) => void) | null

/** What a browser's socket and the phone's have in common. */
export interface TextSocket {
  onopen: Handler<'open'>
  onmessage: Handler<'message'>
  onclose: Handler<'close'>
  onerror: Handler<'error'>
  readonly readyState: number
  send(text: string): void
  close(code?: number, reason?: string): void
  addEventListener<Name extends keyof SocketEvents>(name: Name, listener: (event: SocketEvents[Name]) => void): void
  removeEventListener<Name extends keyof SocketEvents>(name: Name, listener: (event: SocketEvents[Name]) => void): void
}

/** The phone's own socket where there is one: it takes the session's cookies along to another origin than the page's. */
export function openSocket(address: string): TextSocket {
  return getPhonePlugins().webSocket ? new NativeWebSocket(address) : new WebSocket(address)
}

export class NativeWebSocket implements TextSocket {
  onopen: Handler<'open'> = null
  onmessage: Handler<'message'> = null
  onclose: Handler<'close'> = null
  onerror: Handler<'error'> = null
  readyState: number = WebSocket.CONNECTING
  private socket: PhoneSocket | undefined
  private readonly listeners = new EventTarget()

  constructor(readonly url: string) {
    // Covers a missing plug-in, an unreadable address and a `connect` that throws. The rejection
    // is handled after the constructor has returned, so handlers set right after it still hear the
    // error.
    this.connect().catch(() => this.fail())
  }

  send(text: string): void {
    if (this.readyState === WebSocket.CONNECTING) {
      throw new DOMException('The socket is not open yet.', 'InvalidStateError')
    }
    if (this.readyState === WebSocket.OPEN) this.socket?.send(text)
  }

  close(code?: number, reason?: string): void {
    // The states are numbered 0 to 3 in order, so this covers both closing and closed.
    if (this.readyState >= WebSocket.CLOSING) return
    this.readyState = WebSocket.CLOSING
    // The state stays at closing until the phone reports the end.
    if (this.socket) this.socket.close(code, reason)
    // Nothing has left the phone yet. As with a browser's socket, the event comes after this call.
    else setTimeout(() => this.end(1006))
  }

  addEventListener<Name extends keyof SocketEvents>(name: Name, listener: (event: SocketEvents[Name]) => void): void {
    this.listeners.addEventListener(name, listener as EventListener)
  }

  removeEventListener<Name extends keyof SocketEvents>(
    name: Name,
    listener: (event: SocketEvents[Name]) => void,
  ): void {
    this.listeners.removeEventListener(name, listener as EventListener)
  }

  private async connect(): Promise<void> {
    const { webSocket } = getPhonePlugins()
    if (!webSocket) throw new Error('The phone offers no sockets.')
    const cookies = await readCookies(this.url)
    // The owner may have called `close` during the wait for the cookies. Going on would open a
    // connection that nobody closes.
    if (this.readyState !== WebSocket.CONNECTING) return
    this.socket = webSocket.connect(
      this.url,
      {
        open: () => {
          // After an early `close` the phone may still report that it has opened; the state must
          // not go back.
          if (this.readyState !== WebSocket.CONNECTING) return
          this.readyState = WebSocket.OPEN
          this.emit('open', new Event('open'))
        },
        message: (data) => {
          if (this.readyState === WebSocket.OPEN) this.emit('message', new MessageEvent('message', { data }))
        },
        // 1005 is the standard code for a close that carried no status. It counts as clean, unlike
        // 1006.
        close: ({ code, reason }) => this.end(code ?? 1005, reason),
        error: () => this.fail(),
      },
      cookies ? { cookies } : undefined,
    )
  }

  private fail(): void {
    if (this.readyState === WebSocket.CLOSED) return
    // A handler may call `close` here. `end` still closes the socket at once, and the later report
    // is ignored.
    this.emit('error', new Event('error'))
    // A browser's socket never lives on after an error, and its owners wait for the end.
    this.end(1006)
  }

  private end(code: number, reason = ''): void {
    if (this.readyState === WebSocket.CLOSED) return
    // Set before the event goes out, so that handlers already see a closed socket and a repeated
    // call stops above.
    this.readyState = WebSocket.CLOSED
    this.emit('close', new CloseEvent('close', { code, reason, wasClean: code !== 1006 }))
  }

  private emit<Name extends keyof SocketEvents>(name: Name, event: SocketEvents[Name]): void {
    // The name "open" leads to the property `onopen`. That handler runs before the added
    // listeners.
    const handler = this[`on${name}`] as Handler<Name>
    handler?.(event)
    this.listeners.dispatchEvent(event)
  }
}

/** The session belongs to the back end's origin: its cookies go there and nowhere else. */
async function readCookies(address: string): Promise<string> {
  const { appOrigin } = getNativeAppConfig()
  const { origin } = new URL(address.replace(/^ws/, 'http'))
  if (origin !== new URL(appOrigin).origin) return ''
  try {
    return (await inTime(getPhonePlugins().cookies?.get(appOrigin))) ?? ''
  } catch {
    // Without cookies the connection is still tried.
    return ''
  }
}
