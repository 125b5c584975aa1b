import lists, { type RouteFileLoader } from 'virtual:route-files'
import { defineAsyncComponent, type Component } from 'vue'
import { loadChunkWithRetry } from '@/core/app/stores/root'
import type { FramePart } from './frameParts'

/** The loader of a page, top bar, prefetch step or SEO controller; nothing when its file does not exist. */
export function findRouteFile(name: string): RouteFileLoader | undefined {
  const list = lists.find(({ names }) => names.includes(name))
  return list && (async () => (await list.load()).default[name]!())
}

export const routeFileNames = (): ReadonlySet<string> => new Set(lists.flatMap(({ names }) => names))

/** A plain page in place of one that does not exist yet. It carries the missing page's name, by which pages are cached. */
export async function loadMissingPage(name: string): Promise<{ default: Component }> {
  const { createMissingPage } = await import('@/shell/pages/not-built/createMissingPage')
  return { default: createMissingPage(name) }
}

/** A part of the frame that another subject owns. It draws nothing until its file exists. */
export function lazyPart(name: FramePart): Component | undefined {
  const load = findRouteFile(name)
  return load && defineAsyncComponent(() => loadChunkWithRetry(load) as Promise<Component>)
}
