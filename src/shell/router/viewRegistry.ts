import lists from 'virtual:route-files'
import { defineAsyncComponent, type Component } from 'vue'
import { loadChunkWithRetry } from '@/core/app/stores/root'
import type { FramePart } from './frameParts'

/** Loads a page, top bar, prefetch step or SEO controller by the name of its file. */
export function loadRouteFile(name: string): Promise<unknown> {
  const list = lists.find(({ names }) => names.includes(name))
  if (!list) throw new Error(`No folder "route" has a file called ${name}.`)
  return loadChunkWithRetry(async () => (await list.load()).default[name]!())
}

export const routeFileNames = (): ReadonlySet<string> => new Set(lists.flatMap(({ names }) => names))

/** A part of the frame that another subject owns. */
export function lazyPart(name: FramePart): Component {
  return defineAsyncComponent(() => loadRouteFile(name) as Promise<Component>)
}
