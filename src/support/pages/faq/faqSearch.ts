import { DomUtils } from '@/core/utils/dom'
import { TextHighlighter } from '@/core/utils/text'
import type { FaqItemGroup } from './faqGroups'

/** An answer may be a whole HTML document, of which only the body is shown and searched. */
export const isFoundIn = (search: string, ...texts: string[]) =>
  texts.some((html) => TextHighlighter.isHighlighted(DomUtils.prepareSiteConfigHtml(html), search))

export function searchGroups(groups: readonly FaqItemGroup[], search: string): FaqItemGroup[] {
  return groups
    .map(({ name, items }) => ({ name, items: items.filter(({ title, text }) => isFoundIn(search, title, text)) }))
    .filter(({ items }) => items.length > 0)
}
