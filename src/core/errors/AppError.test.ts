/*
 * Checks how errors are built, written to the log, cloned and sorted into harmless and reportable
 * ones. The sorting is tested twice, with handmade objects and with failures from a real router,
 * so that the check stays in step with what the router produces.
 */
import { expect, it } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { AppError, AppErrorCode, AppUnexpectedError, ChunkLoadError, ErrorCode, isWhitelistedError, toError } from '.'

it('has a readable message and a code without any options', () => {
  const error = new AppError({ message: '' })
  expect(error.message).toMatch(/^Произошла техническая ошибка/)
  expect(error).toMatchObject({ silent: false, logLevel: 'ERROR', code: AppErrorCode.APP_UNEXPECTED_ERROR })
  // The class sets its name as a string, and `toString` puts it before the message.
  expect(String(new AppUnexpectedError({ message: 'x' }))).toBe('AppUnexpectedError: x')
})

it('logs its cause by name and message only, and leaves the cause as it was', () => {
  // Frozen, so shortening the cause in place would throw. The additional field must stay out of
  // the JSON, because only name and message are copied from a cause.
  const cause = Object.freeze(Object.assign(new TypeError('no field'), { secret: 'Pass-1234' }))
  const error = new AppError({ originalError: cause, log: { attempt: 2 } })
  expect(JSON.parse(JSON.stringify(error))).toMatchObject({
    originalError: { name: 'TypeError', message: 'no field' },
    meta: { log: { attempt: 2 } },
  })
  expect(JSON.stringify(error)).not.toContain('Pass-1234')
  expect(cause.secret).toBe('Pass-1234')
})

it('clones into the same class with shared meta data', () => {
  const error = new ChunkLoadError({ chunkPath: '', message: 'gone', code: new ErrorCode('OTHER') })
  const copy = error.clone()
  // `clone` copies the reference to the map, so an entry added to the copy also appears in the
  // original, as the last expectation shows.
  copy.addLogMetaData('retries', 3)
  expect(copy).toBeInstanceOf(ChunkLoadError)
  expect(copy).toMatchObject({ message: 'gone', name: 'ChunkLoadError' })
  expect(copy.stack).toBe(error.stack)
  expect(error.getSerializable()).toMatchObject({ meta: { retries: 3 }, chunkPath: '', code: 'CHUNK_LOAD_ERROR' })
})

it.each([
  { value: { _isRouter: true, type: 2 }, harmless: true },
  { value: { _isRouter: true, type: 4 }, harmless: false },
  { value: { _isRouter: true, type: '2' }, harmless: false },
  { value: { type: 8 }, harmless: false },
  { value: { name: 'FirebaseError' }, harmless: true },
  { value: { _isWhiteListed: true }, harmless: true },
  { value: 'text', harmless: false },
  { value: null, harmless: false },
])('$value is ignored by the global handlers: $harmless', ({ value, harmless }) => {
  // Both marks are needed for a router failure: `_isRouter`, and a type that is a number, since
  // '2' as text does not pass.
  expect(isWhitelistedError(value)).toBe(harmless)
})

it('knows the failures of the router in use', async () => {
  const component = { render: () => null }
  const paths = ['/', '/closed', '/slow', '/next']
  const router = createRouter({ history: createMemoryHistory(), routes: paths.map((path) => ({ path, component })) })
  router.beforeEach(({ path }) => path !== '/closed')
  await router.push('/')
  // The second push starts before the first has finished and cancels it. The router resolves with
  // the failure instead of rejecting, so `Promise.all` gets through.
  const [cancelled] = await Promise.all([router.push('/slow'), router.push('/next')])
  // Pushing the current page again is a duplicate and harmless, like the cancelled push. The
  // guard's refusal of '/closed' is an abort, which is still reported.
  const failures = [cancelled, await router.push('/next'), await router.push('/closed')]
  expect(failures.map(isWhitelistedError)).toEqual([true, true, false])
})

it('makes an error of any thrown value', () => {
  const error = new Error('kept')
  // An error comes back as the same object and keeps its class and stack.
  expect(toError(error)).toBe(error)
  expect(toError('x').message).toBe('Unexpected state: x')
  // A message given by the caller replaces the default one, and the thrown value is then not part
  // of the text.
  expect(toError(42, 'No answer').message).toBe('No answer')
})
