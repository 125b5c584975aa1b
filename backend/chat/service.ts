// The outside service that runs the chats. It knows no cookie: a customer is whoever names their session's token.
import { randomUUID } from 'node:crypto'
import { Content, type Route, type RouteCall } from '../area.ts'
import { parseRecord } from '../http.ts'
import type { World } from '../world.ts'
import { addEntry, chatSessionOf, chatStatus, endChat, isLive, supportDesk, type ChatSession } from './desk.ts'
import { letOperatorWork } from './operator.ts'

type Form = Readonly<Record<string, unknown>>
/**
 * Runs with the session already found and the operator's due replies already added; what it
 * returns is the answer.
 */
type Operation = (session: ChatSession, form: Form, world: World) => unknown

const ok = { result: 'OK' }
const refused = { result: 'ERROR' }
const largestUpload = 20_000_000
/**
 * Keyed by extension in lower case. The pattern in readFile lists the same extensions, so a new
 * type has to be added in both places.
 */
const fileTypes: Readonly<Record<string, string>> = {
  png: 'image/png',
  gif: 'image/gif',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  pdf: 'application/pdf',
}
const emptyPdf = `%PDF-1.4
1 0 obj <</Type/Catalog/Pages 2 0 R>> endobj
2 0 obj <</Type/Pages/Kids[3 0 R]/Count 1>> endobj
3 0 obj <</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]>> endobj
trailer <</Root 1 0 R>>
%%EOF`

const textIn = (value: unknown) => (typeof value === 'string' ? value : '')

/**
 * Shared by typed messages and pressed buttons. The result is spread last, so it stands beside the
 * chat's own members; without a chat the refusal goes out alone.
 */
function write(session: ChatSession, text: string, fileIds: unknown, now: number) {
  const { chat, uploads } = session
  if (!isLive(chat)) return { ...session.chat, ...refused }
  // Only files uploaded in this session can be attached. Unknown ids are dropped silently, and a
  // value that is no array attaches nothing.
  const sent = uploads.filter(({ id }) => Array.isArray(fileIds) && fileIds.includes(id))
  const files = sent.map(({ url, name }) => ({ url, name }))
  addEntry(chat, now, 'client', text, files)
  // Buttons last until the next message, so pressing the same one twice is refused the second
  // time.
  chat.actions = []
  // The time stamp sets when the script replies: a message at 10,000 shows typing from 11,000 and
  // is answered at 12,500.
  session.unanswered.push({ text, at: now })
  return { ...chat, ...ok }
}

const operations: Readonly<Record<string, Operation>> = {
  open: ({ chat }, _form, world) => ({
    ...ok,
    chatActive: isLive(chat),
    supportActive: supportDesk(world).isOnDuty,
    chatStatus: chat?.status ?? chatStatus.ended,
    lastChat: isLive(chat) ? null : (chat ?? null),
  }),

  // Replaces whatever chat the session had, live or ended, and hands it back to the script even if
  // a person had taken over the last one. The question goes into the queue of unanswered texts,
  // not into the conversation. Uploads stay.
  start(session, form, world) {
    const question = textIn(form['question'])
    // Leaves before anything is changed, so a refused start keeps the earlier chat.
    if (question === 'busy' || !supportDesk(world).isOnDuty) return { ...refused, errorStatus: 'LIVECHAT_BUSY' }
    const started = world.now()
    Object.assign(session, {
      betId: textIn(form['betId']),
      isAttended: false,
      unanswered: [{ text: question, at: started }],
    })
    session.chat = {
      question,
      started,
      status: chatStatus.incoming,
      conversation: [],
      typing: false,
      hasSurvey: false,
      isInputDisabled: false,
      isSurveyVisible: false,
      actions: [],
      surveyMessage: '',
      surveyRating: 0,
    }
    return { ...ok, chatActive: true, question }
  },

  check: ({ chat }) => ({ active: isLive(chat), chatStatus: chat?.status ?? chatStatus.ended }),
  get: ({ chat }) => (chat ? { ...chat, ...ok } : refused),
  message: (session, form, world) => write(session, textIn(form['message']), form['files'], world.now()),

  'bot/payload'(session, form, world) {
    // The payload has come through JSON and is never the same object as the one offered, so the
    // two are compared as text. Button titles are then written as if the customer had typed them.
    const payload = JSON.stringify(form['bot_payload'])
    const action = session.chat?.actions.find((offered) => JSON.stringify(offered.payload) === payload)
    return action ? write(session, action.title, [], world.now()) : { ...session.chat, ...refused }
  },

  close({ chat }) {
    if (!chat) return refused
    endChat(chat)
    return ok
  },

  'remove-file'(session, form) {
    // Only the session forgets the file; its bytes stay in the desk's store, and its address goes
    // on answering.
    session.uploads = session.uploads.filter(({ id }) => id !== form['id'])
    return ok
  },

  survey({ chat }, { rating }) {
    // A rating is taken only after the chat has ended, and a later one overwrites it.
    if (!chat || isLive(chat) || typeof rating !== 'number') return refused
    Object.assign(chat, { hasSurvey: true, surveyRating: rating })
    return ok
  },
}

/**
 * Every operation and upload comes through here, and that is what moves the script on: replies due
 * by now are added before the caller looks at the chat. A missing token matches nobody, as each
 * session holds a string.
 */
function findSession(call: RouteCall, token: unknown): ChatSession | undefined {
  const session = call.world.customers.all.map(chatSessionOf).find((known) => known.token === token)
  if (session) letOperatorWork(session, call)
  return session
}

const toRoute =
  (operation: Operation): Route =>
  async (call) => {
    const form = parseRecord((await call.body()).toString()) ?? {}
    const session = findSession(call, form['session'])
    return session ? operation(session, form, call.world) : refused
  }

async function upload(call: RouteCall) {
  // The content type carries the boundary between the parts; without it formData cannot split the
  // body.
  const headers = { 'content-type': call.headers['content-type'] ?? '' }
  const form = await new Response(new Uint8Array(await call.body(largestUpload)), { headers }).formData()
  const session = findSession(call, form.get('session'))
  if (!session) return refused

  const stored = supportDesk(call.world).files
  const files = []
  for (const part of form.getAll('files[]')) {
    if (typeof part === 'string') continue
    const secret = randomUUID()
    stored.set(secret, Buffer.from(await part.arrayBuffer()))
    const url = `{origin}/live-chat/files/${secret}/${encodeURIComponent(part.name)}`
    // The id is the size of the store after this file went in. Nothing here deletes from the
    // store, so ids keep rising across all customers: 1, 2, 3.
    files.push({ id: stored.size, name: part.name, url })
  }
  session.uploads.push(...files)
  return { ...ok, files }
}

/** Never as the type that the sender has named: it lies on the application's origin. */
function readFile({ world, params }: RouteCall): Content {
  const body = supportDesk(world).files.get(params['secret'] ?? '')
  // The type follows the name in the address: "scan.JPEG" goes out as image/jpeg, "page.html" as
  // application/octet-stream.
  const type = fileTypes[/\.(png|gif|jpe?g|pdf)$/i.exec(params['name'] ?? '')?.[1]?.toLowerCase() ?? '']
  return body ? new Content(type ?? 'application/octet-stream', body) : new Content('text/plain', 'No such file.', 404)
}

export const chatServiceRoutes: Record<string, Route> = {
  ...Object.fromEntries(
    Object.entries(operations).map(([name, operation]) => [`POST /live-chat/chat/${name}`, toRoute(operation)]),
  ),
  'POST /live-chat/chat/mass-upload': upload,
  'GET /live-chat/files/:secret/:name': readFile,
  'GET /live-chat/samples/rules.pdf': () => new Content('application/pdf', emptyPdf),
}
