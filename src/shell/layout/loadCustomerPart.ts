import { noop } from '@/core/async'
import { loadChunkWithRetry } from '@/core/stores/root'
import type * as customerParts from './customerParts'

type CustomerParts = typeof customerParts

const loadParts = () => import('./customerParts')

/** The frame asks for the parts as soon as it stands; until then their code can be on its way. */
export function preloadCustomerParts(): void {
  loadParts().catch(noop)
}

/** A loader for a lazy component. */
export function loadCustomerPart<Name extends keyof CustomerParts>(name: Name): () => Promise<CustomerParts[Name]> {
  return () => loadChunkWithRetry(async () => ({ default: (await loadParts())[name] }))
}
