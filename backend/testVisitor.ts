import { randomUUID } from 'node:crypto'
import { request, type IncomingHttpHeaders } from 'node:http'
import { doLogin } from '@/api'
import type { AnswerSelector, GqlRequestOptions, GraphqlRequester } from '@/api/client/types'
import { isRecord } from './demo.ts'

interface Reply {
  status: number
  headers: IncomingHttpHeaders
  text: string
}

interface AnswerItem {
  id?: string
  data?: unknown
  errors?: { extensions: Record<string, unknown> }[]
}

/** What became of one operation: the data of its own field, or why it was refused. */
export interface Outcome {
  id?: string | undefined
  ts?: number
  data?: unknown
  refusal?: Record<string, unknown> | undefined
}

export interface SentItem {
  id?: string
  query: string
  options?: unknown
}

/**
 * One browser as the back end sees it: it keeps its cookie. Unlike the page's own fetch it knows no origin rules.
 * The request functions take it for a client, one that sends every operation by itself and only once.
 */
export class Visitor implements GraphqlRequester {
  cookie: string | undefined

  constructor(
    private readonly origin: string,
    private readonly language = 'ru_RU',
  ) {}

  /** Fails when the connection breaks before the whole answer is there. */
  send(method: string, path: string, body?: string | object): Promise<Reply> {
    const headers = {
      'x-app-language': this.language,
      ...(this.cookie && { cookie: this.cookie }),
      ...(typeof body === 'object' && { 'content-type': 'application/json' }),
    }
    return new Promise((resolve, reject) => {
      // A connection for each request: the server closes one that has rested, just when a busy test may take it again.
      const sent = request(this.origin + path, { method, headers, agent: false }, (response) => {
        let text = ''
        response.setEncoding('utf8')
        response.on('data', (part: string) => (text += part))
        response.on('error', reject)
        response.on('end', () => {
          this.cookie = response.headers['set-cookie']?.[0]?.split(';')[0] ?? this.cookie
          resolve({ status: response.statusCode ?? 0, headers: response.headers, text })
        })
      })
      sent.on('error', reject)
      sent.end(typeof body === 'object' ? JSON.stringify(body) : body)
    })
  }

  async logIn(username: string, password = 'Pass-1234'): Promise<void> {
    await doLogin(this, ({ mutations }) => mutations.auth.login, { options: { username, password } })
  }

  async requestGraphql<Answer, Data>(
    query: string,
    { options }: { options?: unknown },
    _selector: AnswerSelector<Answer, Data>,
    { id }: GqlRequestOptions = {},
  ): Promise<Data> {
    const [outcome] = await this.batch({ id: id ?? randomUUID(), query, options })
    if (outcome?.refusal) throw Object.assign(new Error('refused'), outcome.refusal)
    return outcome?.data as Data
  }

  /** Sends operations in one batch. */
  async batch(...items: SentItem[]): Promise<Outcome[]> {
    const body = items.map(({ id, query, options }) => ({ id, query, variables: { options } }))
    const answers = JSON.parse((await this.send('POST', '/api-1', body)).text) as AnswerItem[]
    return answers.map(({ id, data, errors }) => ({
      id,
      ...(errors ? { refusal: errors[0]?.extensions } : findNode(data)),
    }))
  }
}

/** The field of the operation lies some namespaces deep and is the first that has a time stamp. */
function findNode(value: unknown): { ts?: number; data?: unknown } {
  return isRecord(value) && !('ts' in value) ? findNode(Object.values(value)[0]) : Object(value)
}
