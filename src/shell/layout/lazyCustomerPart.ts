import { noop } from '@/core/async'
import { loadChunkWithRetry } from '@/core/app/stores/root'
import { defineAsyncComponent, type AsyncComponentOptions, type Component } from 'vue'
import type * as customerParts from './customerParts'

type CustomerParts = typeof customerParts

let parts: CustomerParts | undefined

async function loadParts(): Promise<CustomerParts> {
  return (parts ??= await import('./customerParts'))
}

/** The frame asks for the parts as soon as it stands; until then their code can be on its way. */
export function preloadCustomerParts(): void {
  loadParts().catch(noop)
}

/** A part of the frame that guests do not have. Call it in set-up: what is loaded by then is drawn at once. */
export function lazyCustomerPart(
  name: keyof CustomerParts,
  options: Omit<AsyncComponentOptions, 'loader'> = {},
): Component {
  if (parts) return parts[name]
  const loader = () => loadChunkWithRetry<Component>(async () => ({ default: (await loadParts())[name] }))
  return defineAsyncComponent({ ...options, loader })
}
