/*
 * Checks document upload from its rules to the end of a session: size limits, the reading of the
 * server's answers, the form built from the server's reasons, and what the store sends, logs and
 * forgets. Some tests call plain functions; others run the store with stubbed operations or a
 * replaced request, and the last one first logs a customer in on the test backend.
 */
import { ApiError, getBaseRestClient } from '@/api/client'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { Deferred, noop } from '@/core/async'
import { logger } from '@/core/logging'
import { useUserStore } from '@/customer/session'
import { assert, describe, expect, it, vi } from 'vitest'
import { shallowRef } from 'vue'
import { isRefusal, readUploadResponse } from './uploadDocument'
import { useUploadDocumentsStore } from './uploadDocuments.store'
import { useDocumentsSchema } from './useDocumentsSchema'
import { describeSizeLimits, findOversizedFile, readSizeLimits } from './uploadRules'

const fileOf = (type: string, size = 1) => new File([new Uint8Array(size)], `${size}`, { type })

// In the second text pdf stands twice and the later 10 wins, while png has no limit and so is not
// named.
it.each([
  { text: '{"pdf":10,"*":5}', hint: '5 MB (jpg, png), 10 MB (pdf)' },
  { text: '{jpg:0.5,pdf:3,pdf:10}', hint: '10 MB (pdf), 0.5 MB (jpg)' },
  { text: '', hint: '' },
])('words the size limits $text', ({ text, hint }) => {
  expect(describeSizeLimits(readSizeLimits(['jpg', 'png', 'pdf'], text), ' MB')).toBe(hint)
})

it('marks the last file over its limit, and leaves MP4 to the server', () => {
  const limits = readSizeLimits(['jpeg', 'mp4'], '*:1')
  // One MB is 1,000,000 bytes here, and a file of exactly that size passes. Two files are over the
  // limit, and the later of them is reported.
  const files = [1_000_002, 1_000_001, 1_000_000].map((size) => fileOf('image/jpeg', size))
  expect(findOversizedFile([...files, fileOf('video/mp4', 2_000_000)], limits)?.size).toBe(1_000_001)
})

it.each([
  [{ result: 'ok', uploadResult: 'OK' }, 'OK', undefined],
  [{ result: 'OK', uploadResult: 'FILE_EXISTS' }, 'FILE_EXISTS', undefined],
  [{ result: 'OK', uploadResult: 'TERMINATE', msg: 'No' }, 'TERMINATE', 'DUV2_UPLOAD_FILE_ERROR_TERMINATE'],
  [{ result: 'OK', uploadResult: 'NEW', msg: 'No' }, 'NEW', 'No'],
  [{ result: 'OK' }, 'FETCH_ERROR', 'DUV2_TECHNICAL_ERROR'],
  [{ result: 'FAIL', uploadResult: 'OK', msg: 'No' }, 'FETCH_ERROR', 'No'],
])('reads the answer %j', (answer, status, errorMessage) => {
  // The translator returns its key, which shows where each message comes from: TERMINATE has a
  // text of its own that displaces the server's msg, while NEW passes msg on. A result of FAIL
  // outweighs an uploadResult of OK.
  expect(readUploadResponse(answer, (key) => key)).toEqual({ isOk: !errorMessage, status, errorMessage })
})

it('offers the other reasons beside an unreadable one', async () => {
  const documentReasons = [null, { id: null, localizedName: 'Nameless' }, { id: 7, localizedName: 'Other' }]
  const verifyData = { documentReasons, supportedFormats: [null, 'png'] }
  stubOperations({ getCustomerVerifyData: () => ({ verifyData }) })
  const store = useUploadDocumentsStore()
  await store.fetchVerifyData()
  const { schema, uiSchema } = useDocumentsSchema(shallowRef(false))
  // The numeric id 7 becomes the string '7'; the null reason and the one without an id are
  // dropped.
  expect(schema.value).toMatchObject({ properties: { reason: { enum: ['7'] } } })
  expect(uiSchema.value).toMatchObject({ fields: { reason: { labels: { 7: 'Other' } } } })
  expect(store.supportedFormats).toEqual(['png'])
})

it('tells the customer why a document was refused, and the log nothing of it', async () => {
  const log = vi.spyOn(logger, 'error').mockImplementation(noop)
  const message = 'passport-ivanova.png is no picture'
  vi.spyOn(getBaseRestClient(), 'request').mockRejectedValue(new ApiError({ message }))
  const files = [new File([], 'passport-ivanova.png')]
  const answers = await useUploadDocumentsStore().uploadDocuments({ files, reason: '7', comment: '' })
  expect(answers).toMatchObject([{ result: 'FAIL', msg: message }])
  // The flattened list must hold exactly one argument from all calls together. String turns an
  // error into its text, so a file name inside its message would show.
  expect(log.mock.calls.flat().map(String)).toEqual([expect.not.stringContaining('ivanova')])
})

it.each([
  { uploadResult: 'TERMINATE', mayBeRepeated: true },
  { uploadResult: '', mayBeRepeated: true },
  { uploadResult: 'INVALID_FORMAT', mayBeRepeated: false },
  { uploadResult: 'NEW', mayBeRepeated: false },
])('lets a file be sent again after "$uploadResult": $mayBeRepeated', ({ uploadResult, mayBeRepeated }) => {
  // TERMINATE is an error yet no refusal, so the same file may be tried again; INVALID_FORMAT and
  // NEW are final for it.
  expect(isRefusal(readUploadResponse({ result: 'OK', uploadResult }, String))).toBe(!mayBeRepeated)
})

describe('at the end of a session', () => {
  const current = useBackendInTests()

  it('sends none of the files that still wait, and forgets the settings', async () => {
    const customer = current.server.backend.world.customers.find('1000001')
    assert(customer)
    await useUserStore().auth({ username: customer.login, password: customer.password })
    await current.server.settle()
    const store = useUploadDocumentsStore()
    await store.fetchVerifyData()
    // Without this the empty reasons at the end would prove nothing.
    expect(store.verifyReasons).not.toEqual([])

    // Holds the first upload open, so that the logout falls between the first file and the second.
    const answer = new Deferred<unknown>()
    const request = vi.spyOn(getBaseRestClient(), 'request').mockReturnValue(answer.promise)
    const upload = store.uploadDocuments({
      files: [fileOf('image/png'), fileOf('image/png')],
      reason: '7',
      comment: '',
    })
    await useUserStore().logout()
    answer.resolve({ result: 'OK', uploadResult: 'OK' })

    expect(await upload).toBeUndefined()
    expect(request).toHaveBeenCalledOnce()
    expect(store.verifyReasons).toEqual([])
  })
})
