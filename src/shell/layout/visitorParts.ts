import { loadInBackground } from '@/core/async'
import { loadChunkWithRetry } from '@/core/app/stores/root'
import { defineAsyncComponent, type AsyncComponentOptions, type Component } from 'vue'

function lateParts<Parts extends Record<keyof Parts, Component>>(load: () => Promise<Parts>) {
  let parts: Parts | undefined
  const loadParts = async () => (parts ??= await load())

  return {
    /** The frame asks for the parts as soon as it stands; until then their code can be on its way. */
    preload: (): void => void loadInBackground(loadParts),

    /** Call it in set-up: what is loaded by then is drawn at once. */
    get(name: keyof Parts, options: Omit<AsyncComponentOptions, 'loader'> = {}): Component {
      if (parts) return parts[name]
      const loader = () => loadChunkWithRetry<Component>(async () => ({ default: (await loadParts())[name] }))
      return defineAsyncComponent({ ...options, loader })
    },
  }
}

export const guestParts = lateParts(() => import('./guestParts'))
export const customerParts = lateParts(() => import('./customerParts'))
