import type { FaqItem } from '@/api'

/** The items of the one-page FAQ under one category name. */
export interface FaqItemGroup {
  name: string
  items: FaqItem[]
}

/** Groups stand in the order in which their names first appear; an item stands under each name that it gives. */
export function groupFaqItems(items: readonly FaqItem[]): FaqItemGroup[] {
  const groups = new Map<string, FaqItemGroup>()
  for (const item of items) {
    for (const name of item.categories.filter(Boolean)) {
      const group = groups.get(name) ?? { name, items: [] }
      group.items.push(item)
      groups.set(name, group)
    }
  }
  return [...groups.values()]
}
