import type { MetaValue } from './metaParameters'
import { renderMetaTemplate } from './renderMetaTemplate'
import type { RouteMeta } from './routeMeta'
import type { SpintaxMetaInfo } from './spintaxMeta'

export interface MetaTag {
  name: string
  vmid: string
  content: string
}

export interface MetaScript {
  type: string
  innerHTML: string
}

/** All that the head of a page is made of. */
export interface PageHeadSources {
  route: RouteMeta
  spintax: SpintaxMetaInfo | undefined
  parameters: Readonly<Record<string, MetaValue>>
}

export function getMetaTitle({ route, spintax, parameters }: PageHeadSources): string {
  return spintax?.title[0]?.['content'] || renderMetaTemplate(route.title, parameters)
}

/** One tag for each name; those written for this very page go before the route's. */
export function getMetaTags({ route, spintax, parameters }: PageHeadSources): MetaTag[] {
  const tags = new Map<string, MetaTag>()
  const add = (name: string, vmid: string | undefined, getContent: () => string) => {
    if (!tags.has(name)) tags.set(name, { name, vmid: vmid || name, content: getContent() })
  }
  for (const { name, content } of spintax?.meta ?? []) if (content) add(name, undefined, () => content)
  for (const { name, vmid, content } of route.tags) add(name, vmid, () => renderMetaTemplate(content, parameters))
  return [...tags.values()]
}

/** A script with a `template` is made once for each element of the list that the parameter of this name holds. */
export function getMetaScripts({ route, parameters }: PageHeadSources): MetaScript[] {
  const plain = route.scripts.filter(({ template }) => !template)
  const templated = route.scripts.filter(({ template }) => template)
  return [
    ...plain.map(({ type, content }) => ({ type, innerHTML: renderMetaTemplate(content, parameters) })),
    ...templated.flatMap(({ type, content, template = '' }) => {
      const elements = parameters[template]
      if (elements === undefined || typeof elements === 'string') return []
      return elements.map((element) => ({ type, innerHTML: renderMetaTemplate(content, element) }))
    }),
  ]
}
