import { defineAsyncComponent, type Component } from 'vue'

type Loader = () => Promise<{ default: unknown }>

// A page appears in the application when its file does: nobody edits a list.
const files = import.meta.glob('/src/**/route/*.{vue,ts}') as Record<string, Loader>

const loaders = new Map<string, Loader>(
  Object.entries(files).map(([path, load]) => [/([^/]+)\.\w+$/.exec(path)?.[1] ?? path, load]),
)

/** The loader of a page, top bar, prefetch step or SEO controller; nothing when its file does not exist. */
export const findRouteFile = (name: string): Loader | undefined => loaders.get(name)

export const routeFileNames = (): ReadonlySet<string> => new Set(loaders.keys())

/** A plain page in place of one that does not exist yet. It carries the missing page's name, by which pages are cached. */
export async function loadMissingPage(name: string): Promise<{ default: Component }> {
  const { createMissingPage } = await import('@/shell/pages/not-built/createMissingPage')
  return { default: createMissingPage(name) }
}

/** A part of the frame that another subject owns. It draws nothing until its file exists. */
export function lazyPart(name: string): Component | undefined {
  const load = findRouteFile(name)
  return load && defineAsyncComponent(load as () => Promise<{ default: Component }>)
}
