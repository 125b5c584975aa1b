import { loadChunkWithRetry } from '@/core/stores/root'
import type * as customerParts from './customerParts'

type CustomerParts = typeof customerParts

/** A loader for a lazy component. */
export function loadCustomerPart<Name extends keyof CustomerParts>(name: Name): () => Promise<CustomerParts[Name]> {
  return () => loadChunkWithRetry(async () => ({ default: (await import('./customerParts'))[name] }))
}
