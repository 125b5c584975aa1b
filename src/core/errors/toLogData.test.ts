/*
 * Checks what survives when errors, records and texts are made ready for the log. Records are
 * hidden by field name and value, texts by patterns, and the two paths call each other: a text
 * that parses as JSON is treated as a record, and each string in a record as a text. Further cases
 * cover cycles, failing getters and the limit on size.
 */
import { expect, it } from 'vitest'
import { AppUnexpectedError, ErrorCode, toLogData, toLogText } from '.'

it('tells what happened and not what the customer typed', () => {
  // The numeric pin is hidden by its name, while isPinCodeSet passes because booleans are never
  // secret. The smsCode has six digits, and a field ending in "code" shows numbers of at most
  // three.
  const form = { login: 'maria', newPassword: 'Pass-1234', smsCode: '483920', pin: 4821, isPinCodeSet: true }
  // "MISSING" has no underscore and would be hidden as an ordinary code field; it stays because an
  // error's own code is exempt.
  const error = new AppUnexpectedError({
    message: 'Refused',
    code: new ErrorCode('MISSING'),
    originalError: new TypeError('no access with token=eyJhbGciOi'),
    payload: { form, card: { cardNumber: '4111 1111 1111 1111' }, errorCode: 'TSUPIS_12', code: 503 },
  })
  error.addLogMetaData('request', {
    method: 'POST',
    url: 'https://zarn.example/api-1?sid=1',
    headers: { cookie: 'sid=1' },
    body: '{"options":{"login":"maria"}}',
  })
  error.addLogMetaData('response', new Response('{"balance":5}', { status: 502, headers: { 'x-sid': '1' } }))
  error.addLogMetaData('retries', 3)
  expect(JSON.parse(JSON.stringify(error))).toMatchObject({
    name: 'AppUnexpectedError',
    message: 'Refused',
    code: 'MISSING',
    originalError: { name: 'TypeError', message: 'no access with token=[hidden]' },
    meta: { request: { method: 'POST', url: 'https://zarn.example/api-1' }, response: { status: 502 }, retries: 3 },
    payload: {
      form: { login: 'maria', newPassword: '[hidden]', smsCode: '[hidden]', pin: '[hidden]', isPinCodeSet: true },
      card: { cardNumber: '[hidden]' },
      errorCode: 'TSUPIS_12',
      code: 503,
    },
  })
  // toMatchObject ignores extra fields, so leftovers of the query, headers and bodies need a
  // search of their own.
  expect(JSON.stringify(error)).not.toMatch(/sid|balance|options/)
})

// A text that parses comes back as valid JSON with "[hidden]" in quotes; a broken one is patched
// in place and gets the bare word. Of the two long numbers, 4111111111111111 has the check sum 30,
// divisible by 10, and is hidden; the one ending in 2 gives 31 and stays.
it.each([
  ['https://zarn.example/?pr=0#/live?token=a.b&utm_source=x', 'https://zarn.example/?pr=0#/live?token=&utm_source=x'],
  ['/#/login?state=a%20b&code=12&next=%2Flive', '/#/login?state=&code=&next=%2Flive'],
  ['/#/open?to=%2Flogin%3Fpassword%3Dabc%26x%3D1', '/#/open?to=%2Flogin%3Fpassword%3D%26x%3D1'],
  ['/#/pwdreset/77/maria@zarn.example?x=1', '/#/pwdreset/?x=1'],
  ['GET /verify-email/abc123 failed', 'GET /verify-email/ failed'],
  ['GET /x?uid=abc123 failed', 'GET /x?uid= failed'],
  ['{"password":"a\\"b","sum":5}', '{"password":"[hidden]","sum":5}'],
  ['Answer: {"accessToken":"abc","sum":5}', 'Answer: {"accessToken":[hidden],"sum":5}'],
  [
    'Bad JSON: {"inn": "5001", "status":"OK", "cvv":123, "code":"NO_MONEY"',
    'Bad JSON: {"inn": [hidden], "status":"OK", "cvv":[hidden], "code":"NO_MONEY"',
  ],
  ['{"inn":"500100732259","birthDate":"1990-01-31"}', '{"inn":"[hidden]","birthDate":"[hidden]"}'],
  [
    '{"cardHolder":"OSIP","expiration":"12/34","holder":"OSIP"}',
    '{"cardHolder":"[hidden]","expiration":"[hidden]","holder":"[hidden]"}',
  ],
  ['Card 4111-1111-1111-1111 refused', 'Card [hidden] refused'],
  ['Bet 4111111111111112 refused', 'Bet 4111111111111112 refused'],
  ['[Global]: Unexpected token < in JSON', '[Global]: Unexpected token < in JSON'],
])('writes the text %s as %s', (text, written) => {
  expect(toLogText(text)).toBe(written)
})

it('can always be written as JSON', () => {
  const loop: Record<string, unknown> = { big: 12n, when: new Date(0), map: new Map([['a', 1]]), call: () => 1 }
  loop['self'] = loop
  expect(toLogData(loop)).toEqual({
    big: '12',
    when: '1970-01-01T00:00:00.000Z',
    map: { a: 1 },
    call: undefined,
    self: '[circular]',
  })
  // The getter throws while the fields of broken are listed, so only that object is replaced and
  // its neighbour sum survives.
  const broken = {
    get sum() {
      throw new Error('too early')
    },
  }
  expect(toLogData({ broken, sum: 5 })).toEqual({ broken: '[unreadable]', sum: 5 })
  // Of 90,000 numbers 1,992 remain: wide costs one of the 2,000 values, six full rows cost 301
  // each, and the seventh gets 192 items. Later rows come out empty.
  const wide = Array.from({ length: 300 }, () => Array.from({ length: 300 }, () => 1))
  expect(JSON.stringify(toLogData({ wide })).length).toBeLessThan(10_000)
})

it('keeps name, message and data of a plain error inside a record', () => {
  // Name, message and stack of an error are not enumerable and are read one by one; status and
  // body are own fields and come along with Object.entries.
  const failure = Object.assign(new RangeError('too far'), { status: 4, body: 'x' })
  expect(toLogData({ failure })).toMatchObject({
    failure: { name: 'RangeError', message: 'too far', status: 4, body: '[hidden]' },
  })
})

// In the last two records the harmless field name "value" is judged by the "key" beside it.
it.each([
  { ssoLoginTicket: 'ST-77' },
  { ticket: 'ST-77' },
  { captchaAnswer: 'ST-77' },
  { passportNumber: 'ST-77' },
  { address: '/#/login?ticket=ST-77' },
  { formParams: [{ key: 'password', value: 'ST-77' }] },
  { formParams: [{ key: 'cvv', value: 'ST-77' }] },
])('hides the secret in %j', (record) => {
  expect(JSON.stringify(toLogData(record))).not.toContain('ST-77')
})
