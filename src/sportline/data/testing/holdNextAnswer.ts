import { noop } from '@/core/async'
import { vi } from 'vitest'

/** The connected back end answers the next request to the path at once, but the answer arrives only at `release`. */
export function holdNextAnswer(path: string) {
  const send = fetch
  let release = noop
  const isHeld = new Promise<void>((tellHeld) => {
    vi.stubGlobal('fetch', async (address: string, options?: RequestInit) => {
      if (!address.includes(`${path}?`)) return send(address, options)
      vi.stubGlobal('fetch', send)
      const response = await send(address, options)
      await new Promise<void>((resolve) => {
        release = resolve
        tellHeld()
      })
      return response
    })
  })
  return { isHeld, release: () => release() }
}
