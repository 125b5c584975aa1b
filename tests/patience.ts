import { vi } from 'vitest'

type Options = number | { timeout?: number; interval?: number }

/** On a full machine a second is soon over, and a wait that succeeds ends at once anyway. */
const patient = (options?: Options) => (typeof options === 'number' ? options : { timeout: 20_000, ...options })

// Set once for all files of a thread: this module stays loaded, as the library does.
const { waitFor, waitUntil } = vi
vi.waitFor = (callback, options) => waitFor(callback, patient(options))
vi.waitUntil = (callback, options) => waitUntil(callback, patient(options))
