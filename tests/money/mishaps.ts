/** One request on its way. */
interface Transfer {
  /** Brings it to the server and gives the answer. */
  send: () => Promise<Response>
  /** Makes the server turn it away at the door. */
  refuse: (errorCode: string) => void
  /** Ends when the customer has waited, or has done something else. */
  untilLater: () => Promise<void>
}

export type Mishap = (transfer: Transfer) => Promise<Response>

const breakOff = (): never => {
  throw new TypeError('Failed to fetch')
}
const badGateway = () => new Response('<h1>HTTP 502</h1>', { status: 502 })
const turnAway =
  (errorCode: string): Mishap =>
  ({ refuse, send }) => {
    refuse(errorCode)
    return send()
  }

export const mishaps: Readonly<Record<string, Mishap>> = {
  'request lost': async () => breakOff(),
  'answer lost': async ({ send }) => {
    await send()
    return breakOff()
  },
  'request taken for lost': async ({ send, untilLater }) => {
    void untilLater().then(send)
    return breakOff()
  },
  'answer late': async ({ send, untilLater }) => {
    const answer = await send()
    await untilLater()
    return answer
  },
  'HTTP 502 before the server': async () => badGateway(),
  'HTTP 502 behind the server': async ({ send }) => {
    await send()
    return badGateway()
  },
  'answer unreadable': async ({ send }) => {
    const text = await (await send()).text()
    return new Response(text.slice(0, text.length / 2))
  },
  'service suspended': turnAway('SERVICE_SUSPENDED'),
  'captcha needed': turnAway('CAPTCHA_NEEDED'),
}
