import lists from 'virtual:route-files'
import { defineAsyncComponent, type Component } from 'vue'
import { noop } from '@/core/async'
import { loadChunkWithRetry } from '@/core/app/stores/root'
import type { FramePart } from './frameParts'

function findRouteFile(name: string) {
  const list = lists.find(({ names }) => names.includes(name))
  if (!list) throw new Error(`No folder "route" has a file called ${name}.`)
  return async () => (await list.load()).default[name]!()
}

/** Loads a page, top bar, prefetch step or SEO controller by the name of its file. */
export const loadRouteFile = (name: string): Promise<unknown> => loadChunkWithRetry(findRouteFile(name))

/** Before anybody needs the file. A failure is not told: whoever needs it asks again. */
export const preloadRouteFile = (name: string): void => void findRouteFile(name)().catch(noop)

export const routeFileNames = (): ReadonlySet<string> => new Set(lists.flatMap(({ names }) => names))

/** A part of the frame that another subject owns. */
export function lazyPart(name: FramePart): Component {
  return defineAsyncComponent(() => loadRouteFile(name) as Promise<Component>)
}
