import { getPromotions, PromotionCategoryType } from '@/api'
import { getApiClient } from '@/api/client'
import { useNavigationItemsStore } from '@/core/app/stores/navigation'
import { useAuthStore } from '@/core/app/stores/session'
import { useSessionEnd } from '@/customer/session'
import { computed, shallowReactive, shallowRef } from 'vue'
import {
  customerCategoryId,
  findCategory,
  groupPromotions,
  toCategoryQuery,
  type PromotionCategoryQuery,
} from './categories'
import type { HeldPromotions } from './useHeldPromotions'

const { ALL, CUSTOMER, CUSTOMER_ARCHIVED } = PromotionCategoryType

/** The lists of the promotions store. A list holds action URLs, in the server's order. */
export function usePromotionLists({ promotions, merge, rememberVisitor }: HeldPromotions) {
  const auth = useAuthStore()
  const navigation = useNavigationItemsStore()
  const categories = computed(() => navigation.promotionCategoriesNavigationItems)

  /** Empty for the view of all promotions. */
  const activeCategoryId = shallowRef('')
  /** The last list of each category that has been opened. */
  const filters = shallowReactive(new Map<string, readonly string[]>())
  const promotionsLoaded = shallowRef(false)
  const finishedPromotions = shallowRef<readonly string[]>([])
  const customerPromoNumbers = shallowRef(0)

  useSessionEnd(() => {
    filters.delete(customerCategoryId)
    finishedPromotions.value = []
    customerPromoNumbers.value = 0
  })

  const categoryById = computed(() => toCategoryQuery(findCategory(categories.value, activeCategoryId.value)))

  /** Gives the list; nothing when it was asked for another visitor. */
  async function fetchPromotions({ categoryType = ALL, categoryId = null }: PromotionCategoryQuery, silent = false) {
    const isSameVisitor = rememberVisitor()
    try {
      const answer = await getPromotions(
        getApiClient(),
        (data) => data.queries.promotions.getPromotions,
        { options: { ts: 0, categoryType, categoryId } },
        { silent },
      )
      if (!isSameVisitor()) return undefined
      // A malformed promotion costs that one, not the list.
      const records = (answer.promotions ?? []).flatMap((record) => (record?.actionUrl ? record : []))
      for (const record of records) merge(record)
      const list = records.map(({ actionUrl }) => actionUrl)
      if (categoryType === CUSTOMER) customerPromoNumbers.value = list.length
      if (categoryType === CUSTOMER_ARCHIVED) finishedPromotions.value = list
      return list
    } finally {
      if (isSameVisitor()) promotionsLoaded.value = true
    }
  }

  /** Opens a category. Its list is kept under its own id, whichever category is open when the answer comes. */
  async function getPromotionsByCategoryId(categoryId = ''): Promise<void> {
    const isSameVisitor = rememberVisitor()
    activeCategoryId.value = categoryId
    let list: readonly string[] | undefined
    try {
      list = await fetchPromotions(categoryById.value ?? {})
    } finally {
      if (categoryId && isSameVisitor()) filters.set(categoryId, list ?? filters.get(categoryId) ?? [])
    }
  }

  return {
    activeCategoryId,
    filters,
    promotionsLoaded,
    finishedPromotions,
    customerPromoNumbers,
    categoryById,
    /** The list of the active category. */
    listedPromotions: computed(() => filters.get(activeCategoryId.value) ?? []),
    promotionIsReady: computed(() => filters.has(activeCategoryId.value)),
    promotionsByCategory: computed(() =>
      groupPromotions(categories.value, promotions, activeCategoryId.value)
        // After a session has run out, the navigation still names the last customer's promotions.
        .filter(({ id }) => auth.isLoggedIn || id !== customerCategoryId),
    ),
    customerCategory: computed(() => toCategoryQuery(categories.value.find(({ id }) => id === customerCategoryId))),
    isMyActions: computed(() => activeCategoryId.value === customerCategoryId),
    categoryIdByCategoryType: (type: PromotionCategoryType) =>
      categories.value.find(({ props }) => props?.['type'] === type)?.id ?? '',
    fetchPromotions,
    getPromotionsByCategoryId,
    getPromotionsByCategoryType: (categoryType: PromotionCategoryType, silent = false) =>
      fetchPromotions({ categoryType }, silent),
  }
}
