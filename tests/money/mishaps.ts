/** What happens to one request. `send` brings it to the server; `refuse` makes the server turn it away at the door. */
export type Mishap = (send: () => Promise<Response>, refuse: (errorCode: string) => void) => Promise<Response>

const breakOff = (): never => {
  throw new TypeError('Failed to fetch')
}
const badGateway = () => new Response('<h1>HTTP 502</h1>', { status: 502 })
const turnAway =
  (errorCode: string): Mishap =>
  (send, refuse) => {
    refuse(errorCode)
    return send()
  }

export const mishaps: Readonly<Record<string, Mishap>> = {
  // Several requests may lead to one payment, and any of them can be the first that is struck.
  'all is well': (send) => send(),
  'the request is lost': async () => breakOff(),
  'the answer is lost': async (send) => {
    await send()
    return breakOff()
  },
  'HTTP 502 comes before the server has heard of it': async () => badGateway(),
  'HTTP 502 comes in place of the answer': async (send) => {
    await send()
    return badGateway()
  },
  'the answer cannot be read': async (send) => {
    const text = await (await send()).text()
    return new Response(text.slice(0, text.length / 2))
  },
  'the service is suspended': turnAway('SERVICE_SUSPENDED'),
  'a captcha is needed': turnAway('CAPTCHA_NEEDED'),
}
