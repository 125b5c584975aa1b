import { useAuthStore } from '@/core/app/stores/session'
import { vi } from 'vitest'

/** Ends the session when the answer to this operation has arrived, before anybody reads it. `goOn` may begin another. */
export function endSessionAtAnswer(operation: string, goOn?: () => void) {
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (address: string, init?: RequestInit) => {
    const answer = await fetch(address, init)
    if (typeof init?.body === 'string' && init.body.includes(operation)) {
      useAuthStore().forgotSession()
      goOn?.()
    }
    return answer
  })
}
