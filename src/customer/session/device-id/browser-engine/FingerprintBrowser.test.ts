import { logger } from '@/core/logging'
import { expect, it, vi } from 'vitest'
import { FingerprintBrowser, type FingerprintBrowserConfig } from './FingerprintBrowser'
import {
  componentOf,
  FingerprintComponentKey as Key,
  FingerprintComponentValue,
  type RawValue,
} from './FingerprintComponent'

function createEngine(changes: Partial<FingerprintBrowserConfig> = {}) {
  const engine = new FingerprintBrowser()
  engine.init({
    hasher: (text) => text,
    components: [componentOf(Key.Language, () => 'ru')],
    componentExecutingTimeoutMs: 50,
    debug: false,
    visitorIdTtl: 10,
    ...changes,
  })
  return engine
}

it.each<{ raw: RawValue; text: string }>([
  { raw: ['a', ['b', ['c']]], text: 'a~~~b~~~c' },
  { raw: [0, true, false, null], text: '0~~~true~~~false~~~' },
  { raw: '', text: '' },
  { raw: undefined, text: 'NoData' },
])('writes $raw as "$text"', async ({ raw, text }) => {
  const Component = componentOf(Key.Fonts, () => raw)
  expect(await new Component().getComponentResult()).toEqual({ key: 'fonts', value: text })
})

it('makes the id of what has arrived, with markers for a failure and a time-out', async () => {
  const components = [
    componentOf(Key.Audio, () => new Promise<never>(() => {})),
    componentOf(Key.Canvas, () => Promise.reject(new Error('No canvas'))),
  ]
  expect(await createEngine({ components }).generateFingerprint()).toBe('canvas:Error:audio:TimeoutDFB')
})

it.each([
  { visitorIdTtl: 10, age: 599_999, found: 'language:ru' },
  { visitorIdTtl: 10, age: 600_000, found: null },
  { visitorIdTtl: 0, age: 0, found: null },
])('finds $found after $age ms of $visitorIdTtl minutes', async ({ visitorIdTtl, age, found }) => {
  const now = vi.spyOn(Date, 'now').mockReturnValue(0)
  const engine = createEngine({ visitorIdTtl })
  await engine.generateFingerprint()
  now.mockReturnValue(age)
  expect(engine.getFingerprintFromStorage()).toBe(found)
  expect(localStorage.getItem('fbrVisitorId') === null).toBe(found === null)
})

it('runs nothing on a device that it does not apply to', async () => {
  const read = vi.fn<() => string>()
  const engine = createEngine({
    components: [componentOf(Key.Language, read)],
    doNotAllowComponentsList: [() => FingerprintComponentValue.NotApplicable],
  })
  expect(await engine.generateFingerprint()).toBeNull()
  expect(read).not.toHaveBeenCalled()
})

it('refuses an incomplete configuration', async () => {
  const error = vi.spyOn(logger, 'error').mockReturnValue()
  expect(await createEngine({ debug: undefined as never }).generateFingerprint()).toBeNull()
  expect(error).toHaveBeenCalledWith(expect.stringContaining('FingerprintBrowser config is invalid: config={'))
})
