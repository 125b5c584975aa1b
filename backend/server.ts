/*
 * Ties the parts of the back end together and takes in its HTTP requests and sockets. `handle`
 * decides whether a request belongs here, then sends it to `handleBatch` for GraphQL or
 * `handleRoute` for the rest. Both first ask the mishaps what shall go wrong and do their work
 * inside `exchange`, which delays, breaks or spoils the answer accordingly. The session's cookie
 * has to be set within that work, before `exchange` sends the answer. A `Backend` can listen by
 * itself, or a host server can call `handle` and `upgrade` directly.
 */
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Duplex } from 'node:stream'
import { setTimeout as sleep } from 'node:timers/promises'
import { noteLinkFollowed } from './affiliate/credit.ts'
import { Content, Refusal, type Area, type Route, type RouteCall } from './area.ts'
import { AreaSockets } from './answering/areaSockets.ts'
import { nameOf, readBatch, runBatch, settleByMishaps } from './answering/batches.ts'
import type { Book } from './betting/book.ts'
import { createCall, inLanguage } from './answering/call.ts'
import { isRecord, type Language } from './demo.ts'
import { allowOtherOrigin, BodyTooLarge, breakOff, json, languageOf, readBody, send } from './http.ts'
import { Journal } from './answering/journal.ts'
import type { Line, LineOptions } from './line/line.ts'
import { Mishaps, type Mishap, type MishapKind } from './answering/mishaps.ts'
import { Operations } from './answering/operations.ts'
import { OutsideRoutes } from './answering/outsideRoutes.ts'
import type { Certificate } from './outside.ts'
import { panelRoutes } from './panel.ts'
import { createRandom } from './random.ts'
import { Routes, type Match } from './answering/routes.ts'
import { createSchema, ownSchema } from './answering/schema.ts'
import type { Session } from './sessions.ts'
import { Subscriptions } from './answering/subscriptions.ts'
import { World } from './world.ts'
import { Writes } from './answering/writes.ts'

export interface BackendOptions {
  /** The same seed gives the same world and the same luck. */
  seed?: number
  /**
   * In milliseconds, as `Date.now` gives them.
   */
  now?: () => number
  log?: (line: string) => void
  /**
   * Set up from the start; this is how mishaps live on when a new back end replaces an old one.
   */
  mishaps?: readonly Mishap[]
  line?: LineOptions
  /** Everybody is answered in this language, whatever they ask for. */
  language?: Language
  /** Makes the other companies' site an https one: the built product frames nothing else. */
  certificate?: Certificate
  /** Other schema texts and areas than the server's own, for tests of the machinery. */
  schema?: readonly string[]
  /**
   * Takes the place of the areas found in the folder; the two are not merged.
   */
  areas?: Readonly<Record<string, Area>>
}

// Without a type argument: the test runner knows this call by its plain form and else keeps an old list of files.
const areaFiles = import.meta.glob(['./areas/*.ts', '!./areas/*.test.ts'], {
  import: 'default',
  eager: true,
}) as Readonly<Record<string, Area>>

/**
 * For a batch, and the default for the body of a route, which may ask for another limit.
 */
const maxBatchBytes = 1_000_000
/** What the client's scripts ask, and no pages or pictures. */
const servicePaths = /^\/(api-\d(\/|$)|(sso|live-chat|crm)\/)/

/** A whole server in memory. Two of them share nothing, so every test can have its own. */
export class Backend {
  /**
   * Read anew for each batch and route call, so a change holds from the next one on.
   */
  language: Language | undefined
  readonly world: World
  readonly journal: Journal
  readonly mishaps: Mishaps
  private readonly operations: Operations
  private readonly writes: Writes
  private readonly subscriptions: Subscriptions
  private readonly areaSockets: AreaSockets
  private readonly routes: Routes<Route>
  /**
   * Does nothing until `listen` is called. Without a host there is no next handler, so what
   * `handle` passes on becomes a 404, and a socket that `upgrade` does not take is closed.
   */
  private readonly server = createServer((request, response) => {
    void this.handle(request, response, () => response.writeHead(404).end())
  }).on('upgrade', (request, socket, head) => this.upgrade(request, socket, head) || socket.destroy())

  /**
   * The order matters: the world comes first because the others are built on it, and the
   * subscriptions need the operations. Where the world needs something back, as with
   * `outside.answer` and `push`, it is assigned afterwards, which closes the circle.
   */
  constructor({
    seed = 1,
    now = Date.now,
    log = () => {},
    mishaps = [],
    line = {},
    language,
    certificate,
    schema,
    areas = areaFiles,
  }: BackendOptions = {}) {
    this.world = new World({ seed, now, log, line, certificate })
    const outsideRoutes = new OutsideRoutes(Object.values(areas), this.world, language)
    this.world.outside.answer = (request) => outsideRoutes.answer(request)
    this.language = language
    this.journal = new Journal(now)
    this.writes = new Writes(now)
    this.operations = new Operations(schema ? createSchema(schema) : ownSchema(), this.world, areas)
    this.subscriptions = new Subscriptions(this.operations, this.world)
    this.areaSockets = new AreaSockets(Object.values(areas), this.world)
    this.world.push = (customer, message) => void this.subscriptions.push(customer, message)
    // The mishaps draw from a row of random numbers of their own, begun with the same seed, so
    // their luck repeats as well. The two functions let them end the sessions and drop the sockets
    // for pushes.
    this.mishaps = new Mishaps(
      createRandom(seed),
      () => this.world.sessions.end(),
      () => this.subscriptions.drop(),
    )
    for (const mishap of mishaps) this.mishaps.add(mishap)
    this.routes = new Routes([...Object.values(areas).map(({ routes }) => routes), panelRoutes(this, areas)])
  }

  get line(): Line {
    return this.world.line
  }

  get bets(): Book {
    return this.world.bets
  }

  /** Answers what belongs to the back end and leaves every other request to the next handler. */
  async handle(request: IncomingMessage, response: ServerResponse, next: () => void): Promise<void> {
    const path = (request.url ?? '/').split('?', 1)[0] ?? '/'
    // "/api-1" and "/api-1/x" are service paths, "/api-12" is not. A service path without a route
    // is still answered here, with a 404 in JSON, instead of going to the next handler.
    const isService = servicePaths.test(path)
    const match = this.routes.find(request.method, path)
    if (!isService && !match) return next()

    if (isService) allowOtherOrigin(request, response)
    try {
      // Browsers ask this way before some requests to another origin. It comes before the routes,
      // so no session or mishap is involved.
      if (isService && request.method === 'OPTIONS') send(request, response, new Content('text/plain', '', 204))
      else if (path === '/api-1' && request.method === 'POST') await this.handleBatch(request, response)
      else await this.handleRoute(path, match, request, response)
    } catch (error) {
      // A body that is too large is the sender's doing: it gets a 413 with its own message and no
      // line in the log. Anything else is logged with its stack, while the client gets a general
      // text and a 500.
      const isTooLarge = error instanceof BodyTooLarge
      if (!isTooLarge) this.world.log(`${request.method} ${path} failed: ${(error as Error).stack}`)
      const message = isTooLarge ? error.message : 'The back end failed; its log says why.'
      // Once the headers are out, a second answer would throw.
      if (!response.headersSent) {
        send(request, response, json({ message, errorCode: 'TECHNICAL_ERROR' }, isTooLarge ? 413 : 500))
      }
    }
  }

  /** Takes over the sockets for pushes and those of the areas; says whether this was one. */
  upgrade(request: IncomingMessage, socket: Duplex, head: Buffer): boolean {
    if (request.url?.split('?', 1)[0] !== '/subscriptions') return this.areaSockets.connect(request, socket, head)
    // The socket is closed at once, but the result is still true: it was one of ours, and the
    // caller must not look for another taker.
    if (this.mishaps.isSocketOffline) socket.destroy()
    else this.subscriptions.connect(request, socket, head)
    return true
  }

  /** Starts a server of its own and gives its address; port 0 takes any that is free. */
  async listen(port = 0): Promise<string> {
    await new Promise<void>((resolve, reject) => {
      // Without the `error` handler a port already in use would leave the promise waiting. The
      // address is reachable from this machine only.
      this.server.once('error', reject).listen(port, '127.0.0.1', resolve)
    })
    return `http://127.0.0.1:${(this.server.address() as AddressInfo).port}`
  }

  /**
   * Sockets that were upgraded are dropped first, because `closeAllConnections` does not reach
   * them. The other connections must go too, or `server.close` would wait for them. It also calls
   * back when the server never listened, so closing works under a host as well.
   */
  async close(): Promise<void> {
    this.bets.close()
    this.subscriptions.drop()
    this.areaSockets.drop()
    this.server.closeAllConnections()
    await Promise.all([new Promise((resolve) => this.server.close(resolve)), this.world.outside.close()])
  }

  private async handleBatch(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const body = await readBody(request, maxBatchBytes)
    const items = readBatch(body.toString(), this.operations)
    // Anything but a list is the error for the whole batch, and none of its items runs.
    if (!Array.isArray(items)) return send(request, response, json(items, 400))

    const findSession = this.world.sessions.askedNow(request)
    const struck = this.mishaps.strike(items.map(nameOf))
    // These mishaps replace or spoil single items inside the batch. The others hit the whole HTTP
    // answer: a "slow" that was struck by one operation delays its neighbours too, and a
    // "malformed" without an operation cuts the entire body.
    const isForOne = ({ kind, operation }: Mishap) =>
      kind === 'answer' || kind === 'nulls' || (kind === 'malformed' && operation !== undefined)
    await exchange(
      request,
      response,
      struck.filter((mishap) => !isForOne(mishap)),
      async () => {
        const { operations, writes, journal } = this
        const { sessions } = this.world
        const session = findSession()
        // Has to be asked before the batch runs and the session is kept.
        const isNewSession = !sessions.has(session)
        if (items.map(nameOf).includes('getRootSettings')) noteLinkFollowed(session, request.headers)
        const context = {
          session,
          isNewSession,
          language: this.languageFor(request, session),
          operations,
          writes,
          journal,
        }
        // The run may come back with another session than it was given: a repeated write whose
        // first answer was lost brings back the one from its first run. So `run.session` is kept,
        // not `session`.
        const run = await runBatch(settleByMishaps(items, struck.filter(isForOne)), context)
        this.keepSession(run.session, request, response)
        return json(run.answers)
      },
    )
  }

  private async handleRoute(
    path: string,
    match: Match<Route> | undefined,
    request: IncomingMessage,
    response: ServerResponse,
  ): Promise<void> {
    const findSession = this.world.sessions.askedNow(request)
    // Routes outside the service paths, such as those below /backend, are spared, so mishaps can
    // still be changed there while the client's requests fail.
    const struck = servicePaths.test(path) ? this.mishaps.strike([path]) : []
    await exchange(request, response, struck, async () => {
      // A prepared answer takes the place of the route, which does not run. A record with an
      // `errorCode` goes out as a 400, like a real refusal.
      const told = struck.find(({ kind }) => kind === 'answer')?.answer
      if (told) return json(told, isRecord(told) && 'errorCode' in told ? 400 : 200)
      if (!match) return json({ message: 'There is nothing at this address.', errorCode: 'NOT_FOUND' }, 404)
      const session = findSession()
      const language = this.languageFor(request, session)
      const call: RouteCall = Object.assign(createCall(this.world, session, language), {
        headers: request.headers,
        params: match.params,
        query: new URLSearchParams(request.url?.split('?', 2)[1]),
        // Read only when the route asks for it. Too large a body throws through the route up to
        // `handle`, which answers 413.
        body: (maxSize = maxBatchBytes) => readBody(request, maxSize),
      })
      try {
        const answer = await match.route(call)
        // Reached only when the route succeeds; a refusal leaves the session unkept.
        this.keepSession(session, request, response)
        return answer instanceof Content ? answer : json(answer ?? null)
      } catch (error) {
        if (!(error instanceof Refusal)) throw error
        const { code, text, more } = error
        // `more` is spread first so that it cannot replace the message or the code.
        return json({ ...more, message: inLanguage(text, language), errorCode: code }, 400)
      }
    })
  }

  /** The client always asks in Russian, so a customer whose account is English is answered by that. */
  private languageFor(request: IncomingMessage, { customer }: Session): Language {
    // A language set for the whole back end wins, then an English account, then what the request
    // asks for.
    return this.language ?? (customer?.data['language'] === 'en' ? 'en' : languageOf(request))
  }

  private keepSession(session: Session, request: IncomingMessage, response: ServerResponse): void {
    const cookie = this.world.sessions.keep(session, request)
    if (cookie) response.setHeader('set-cookie', cookie)
  }
}

/** One request and its answer, with everything that goes wrong on the way. */
async function exchange(
  request: IncomingMessage,
  response: ServerResponse,
  mishaps: readonly Mishap[],
  work: () => Promise<Content>,
): Promise<void> {
  // The order decides what the client's request has done. "offline" and the two HTTP errors strike
  // before `work`, so nothing has run; "lost" strikes after it, so a purchase is made though its
  // answer never arrives. A delay comes first and can go together with the others.
  const find = (kind: MishapKind) => mishaps.find((mishap) => mishap.kind === kind)
  const slow = find('slow')
  if (slow) await sleep(slow.ms ?? 3000)
  const offline = find('offline')
  // Without a number of times the connection is simply cut; with one, the answer is broken off.
  if (offline) return offline.times === undefined ? void request.socket.destroy() : breakOff(response)
  const down = find('http502') ? 502 : find('http503') ? 503 : undefined
  if (down) return send(request, response, new Content('text/html', `<h1>HTTP ${down}</h1>`, down))

  const content = await work()
  if (find('lost')) return breakOff(response)
  const isSpoilt = find('malformed') !== undefined
  const { type, body, status } = content
  // Half of the body goes out under the unchanged type and status, so a JSON answer looks
  // successful until it is parsed.
  send(request, response, isSpoilt ? new Content(type, body.slice(0, body.length / 2), status) : content)
}
