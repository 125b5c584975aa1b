import { randomUUID } from 'node:crypto'
import { Refusal } from './answer.ts'
import type { Customer } from './customers.ts'

/** An SMS, a call or a letter that a real server would have sent. */
export interface SentMessage {
  readonly at: number
  /** A phone number ("+79120000001") or an e-mail address. */
  readonly to: string
  readonly way: 'SMS' | 'CALL' | 'EMAIL'
  /** What it is good for, in a few words: "PIN reset". A code or token counts for this purpose only. */
  readonly purpose: string
  readonly code?: string
  /** A page of the application: "/reset-pin-code/…". */
  readonly link?: string
}

const codeLengths = { SMS: 6, CALL: 4 }
const wrongCodesAllowed = 3

export class Outbox {
  /** The newest first. */
  readonly all: SentMessage[] = []
  private readonly codes = new Map<string, { readonly code: string; wrong: number }>()
  private readonly tokens = new Map<string, Customer>()

  constructor(private readonly world: { now: () => number; random: () => number; log: (line: string) => void }) {}

  latest(to: string): SentMessage | undefined {
    return this.all.find((message) => message.to === to)
  }

  /** The new code takes the place of the one sent before. */
  sendCode(phone: string, purpose: string, way: 'SMS' | 'CALL' = 'SMS'): string {
    const code = Array.from({ length: codeLengths[way] }, () => Math.floor(this.world.random() * 10)).join('')
    this.codes.set(`${purpose} ${phone}`, { code, wrong: 0 })
    this.send({ to: phone, way, purpose, code })
    return code
  }

  /** Says whether the code is the one sent, which is then used up. From the third wrong one on it refuses. */
  takeCode(phone: string, purpose: string, code: string): boolean {
    const key = `${purpose} ${phone}`
    const sent = this.codes.get(key)
    if (!sent) return false
    if (sent.wrong < wrongCodesAllowed && sent.code === code) return this.codes.delete(key)
    sent.wrong += 1
    if (sent.wrong < wrongCodesAllowed) return false
    throw new Refusal('TOO_MANY_ATTEMPTS', {
      ru: 'Слишком много попыток. Запросите новый код',
      en: 'Too many tries. Ask for a new code',
    })
  }

  /** Writes the customer a letter whose link holds a new token. */
  sendLink(customer: Customer, purpose: string, linkTo: (token: string) => string): string {
    const token = randomUUID()
    this.tokens.set(`${purpose} ${token}`, customer)
    this.send({ to: customer.email, way: 'EMAIL', purpose, link: linkTo(token) })
    return token
  }

  /** Whom the token was sent to, as long as it is not used up. */
  findToken(purpose: string, token: string): Customer | undefined {
    return this.tokens.get(`${purpose} ${token}`)
  }

  /** The same, and uses it up. */
  takeToken(purpose: string, token: string): Customer | undefined {
    const customer = this.findToken(purpose, token)
    this.tokens.delete(`${purpose} ${token}`)
    return customer
  }

  private send(message: Omit<SentMessage, 'at'>): void {
    this.all.unshift({ at: this.world.now(), ...message })
    this.world.log(`${message.way} to ${message.to}, ${message.purpose}: ${message.code ?? message.link}`)
  }
}
