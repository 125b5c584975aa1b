import type { GetRulesData } from '@/api'
import type { NavigationItem } from '@/core/app/stores/navigation'

export interface Rule extends NavigationItem {
  /** `contentKey` names the rule's text in the CMS. */
  props: { contentKey: string }
}
export interface RuleSection extends NavigationItem {
  children: readonly Rule[]
}
export interface RuleCategory extends NavigationItem {
  children: readonly RuleSection[]
}

/** The route parameters of the rules page: the ids of a category, of a section in it and of a rule in that. */
export type RuleAddress = Partial<Record<'levelOneId' | 'levelTwoId' | 'levelThreeId', string>>

export function toRulesTree({ rules }: GetRulesData): RuleCategory[] {
  return rules.map((category) => ({
    id: category.id,
    caption: category.caption,
    children: (category.children ?? []).map((section) => ({
      id: section.id,
      caption: section.caption,
      children: (section.children ?? []).map(({ id, caption, contentPageKey }) => ({
        id,
        caption,
        props: { contentKey: contentPageKey },
      })),
    })),
  }))
}

export function isInTree(
  tree: readonly RuleCategory[],
  { levelOneId, levelTwoId, levelThreeId }: RuleAddress,
): boolean {
  const category = tree.find(({ id }) => id === levelOneId)
  const section = category?.children.find(({ id }) => id === levelTwoId)
  const rule = section?.children.find(({ id }) => id === levelThreeId)
  return Boolean((!levelOneId || category) && (!levelTwoId || section) && (!levelThreeId || rule))
}

/** The first rule below an address that stops at a category or a section, or names nothing. Empty ones are passed over. */
export function findFirstRule(tree: readonly RuleCategory[], { levelOneId, levelTwoId }: RuleAddress) {
  for (const category of within(tree, levelOneId)) {
    for (const section of within(category.children, levelTwoId)) {
      const [rule] = section.children
      if (rule) return { levelOneId: category.id, levelTwoId: section.id, levelThreeId: rule.id }
    }
  }
  return undefined
}

const within = <Item extends NavigationItem>(items: readonly Item[], wantedId: string | undefined) =>
  wantedId ? items.filter(({ id }) => id === wantedId) : items
