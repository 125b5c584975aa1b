/*
 * Checks what `LiveChatApi` sends and which replies it refuses, with the global `fetch` replaced
 * by a stub that gives a fixed reply. One test reads the recorded call, the other watches logger
 * and console for texts of the conversation.
 */
import type { Fetch } from '@/api/client/BaseClient'
import { ApiTechnicalError } from '@/api/client'
import { json, stubStartupConfig } from '@/api/client/testing/fakeServer'
import { logger } from '@/core/logging'
import { expect, it, vi } from 'vitest'
import { LiveChatApi } from './LiveChatApi'

const sender = { code: 'c', session: 's', login: '1', endpoint: 'https://chat.test/v2' }

function answer(reply: unknown) {
  const fetch = vi.fn<Fetch>(async () => json(reply))
  vi.stubGlobal('fetch', fetch)
  return fetch
}

it.each([
  { token: 'abc', authorization: 'Bearer abc' },
  { token: '', authorization: null },
])('speaks to the service with the token "$token"', async ({ token, authorization }) => {
  // Set before the client is created, because the constructor reads the token and builds the
  // headers once.
  Object.assign(stubStartupConfig(), { liveChatAccessToken: token })
  const fetch = answer({ result: 'OK', files: [] })
  await new LiveChatApi().uploadLiveChat({ ...sender, files: [new File([''], 'a.png'), new File([''], 'b.pdf')] })

  const [address, { headers, credentials, body } = {}] = fetch.mock.calls[0] ?? []
  // The path is appended without a slash, so `v2` and `chat/mass-upload` run together.
  expect(address).toBe('https://chat.test/v2chat/mass-upload')
  expect(credentials).toBe('same-origin')
  expect(new Headers(headers).get('authorization')).toBe(authorization)
  expect([...(body as FormData)].map(([name]) => name)).toEqual(['session', 'code', 'login', 'files[]', 'files[]'])
})

// The first reply matches `isErrorReply` and logs nothing. The second fails the record guard, as
// its message lacks `uid`, `date` and other members, and gives one log line.
it.each([
  { reply: { result: 'ERROR' }, lines: 0 },
  {
    reply: { question: 'secret', status: 2, started: 1, typing: false, conversation: [{ message: 'secret' }] },
    lines: 1,
  },
])('refuses $reply and logs none of its texts', async ({ reply, lines }) => {
  const log = vi.spyOn(logger, 'error').mockReturnValue()
  const print = vi.spyOn(console, 'log').mockReturnValue()
  answer(reply)
  await expect(new LiveChatApi().getLiveChat({ ...sender, typing: false })).rejects.toBeInstanceOf(ApiTechnicalError)
  expect(log).toHaveBeenCalledTimes(lines)
  expect(JSON.stringify(log.mock.calls)).not.toContain('secret')
  expect(print).not.toHaveBeenCalled()
})
