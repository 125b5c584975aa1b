import { PromotionCategoryType } from '@/api'
import type { NavigationItem } from '@/core/app/stores/navigation'
import { enumValueGuard } from '@/core/guards'
import type { PromotionRecord } from './records'

/** The category of the navigation that holds the customer's own promotions. */
export const customerCategoryId = 'customer'

export interface PromotionCategoryQuery {
  categoryId?: string | null | undefined
  categoryType?: PromotionCategoryType | undefined
}

export interface PromotionCategoryGroup {
  id: string
  /** The action URLs of the promotions that are held, in the navigation's order. */
  value: string[]
  name: string
  /** The top-level category; for such a category its own id. */
  parentId: string
  /** The top-level category has sub-categories. */
  hasCategory: boolean
}

const isCategoryType = enumValueGuard(PromotionCategoryType)

export function toCategoryQuery(item: NavigationItem | undefined): PromotionCategoryQuery | null {
  if (!item) return null
  const type = item.props?.['type']
  return { categoryId: item.id, categoryType: isCategoryType(type) ? type : undefined }
}

/** Among the top-level categories first; of their children the last one wins. */
export function findCategory(categories: readonly NavigationItem[], id: string): NavigationItem | undefined {
  const children = categories.flatMap((category) => category.children ?? []).reverse()
  return [...categories, ...children].find((item) => item.id === id)
}

/** Joins the navigation with the promotions held: the groups of the active category, or else all. */
export function groupPromotions(
  categories: readonly NavigationItem[],
  promotions: ReadonlyMap<string, PromotionRecord>,
  activeId: string,
): PromotionCategoryGroup[] {
  const running = [...promotions.values()].filter(({ isArchived }) => !isArchived)
  const filled = new Set([customerCategoryId, ...running.map(({ categoryId }) => categoryId)])

  const groups = categories.flatMap((category) => {
    const children = category.children ?? []
    const hasCategory = children.some(({ type }) => type === 'CATEGORY')
    return [category, ...children.filter((child) => child.children?.length)]
      .filter(({ id }) => filled.has(id))
      .map((item) => ({
        id: item.id,
        value: (item.children ?? []).map(({ id }) => id).filter((id) => promotions.has(id)),
        name: item.caption ?? '',
        parentId: category.id,
        hasCategory,
      }))
  })

  const below = groups.filter(({ parentId }) => parentId === activeId)
  if (below.length > 0) return below
  const own = groups.find(({ id }) => id === activeId)
  return own ? [own] : groups
}
