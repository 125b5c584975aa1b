/*
 * Turns the category in the address into what the promotions page shows. Showing the page or
 * changing the address starts a load into the promotions store, and the computed values read the
 * result back from there. The store has one active category while the address may already name
 * another, so readiness, failure and retry are each compared with the id in the address before
 * they count.
 */
import { PromotionCategoryType } from '@/api'
import { useI18n } from '@/core/app/i18n'
import { useNavigationItemsStore } from '@/core/app/stores/navigation'
import { useSeoMetaParameters } from '@/core/app/ui-state/page-meta'
import { noop } from '@/core/async'
import { RouteName } from '@/core/routing'
import { useWhileShown } from '@/core/utils/dom'
import { computed, onMounted, shallowRef, watch } from 'vue'
import { useOwnRouteParam } from '../shared/useOwnRouteParam'
import { findCategory } from './categories'
import { usePromotionsStore } from './promotions.store'
import { useVisitorKey } from './useVisitorKey'

const { ARCHIVED, CUSTOMER, CUSTOMER_ARCHIVED } = PromotionCategoryType

interface Section {
  /** The category that the cards' links fall back on. */
  id: string
  title: string
  promotions: readonly string[]
}

/** Loads the category that the address names, and says what the page shows of it. */
export function usePromotionsPage() {
  const { $t } = useI18n()
  const store = usePromotionsStore()
  const navigation = useNavigationItemsStore()

  const categoryId = useOwnRouteParam(RouteName.PROMOTIONS, 'categoryId')
  const category = computed(() => findCategory(navigation.promotionCategoriesNavigationItems, categoryId.value))
  const categoryName = computed(() => category.value?.caption ?? '')
  // An empty id in the address is of no type, even if the store has no id for that type either and
  // answers with an empty one.
  const isOfType = (type: PromotionCategoryType) =>
    categoryId.value !== '' && categoryId.value === store.categoryIdByCategoryType(type)
  const isArchive = computed(() => isOfType(ARCHIVED))

  // Kept with the category it belongs to: `failure` shows it only while the address still names
  // that category.
  const lastFailure = shallowRef<{ category: string; error: unknown }>()
  const retriedCategory = shallowRef<string>()

  async function updatePromotions() {
    // Read once, before the wait: the address may change meanwhile, and a failure must be filed
    // under the category that was asked for.
    const category = categoryId.value
    lastFailure.value = undefined
    try {
      await store.getPromotionsByCategoryId(category)
    } catch (error) {
      lastFailure.value = { category, error }
      throw error
    }
  }

  async function retry() {
    retriedCategory.value = categoryId.value
    try {
      await updatePromotions()
    } finally {
      // Also after a failure, since `isReady` stays false for this category as long as it is set.
      retriedCategory.value = undefined
    }
  }

  function loadOwnPromotions() {
    if (!store.customerCategory) return
    void store.fetchPromotions(store.customerCategory)
    void store.getPromotionsByCategoryType(CUSTOMER_ARCHIVED)
  }

  function openCategory() {
    void updatePromotions()
    store.promotionsSendYM({ categoryName: categoryName.value })
  }

  onMounted(loadOwnPromotions)
  useWhileShown(openCategory, noop)
  watch(categoryId, openCategory)
  // Another visitor may see other promotions, so both loads run again. The category was not opened
  // anew, so `promotionsSendYM` is not called a second time.
  watch(useVisitorKey(), () => {
    loadOwnPromotions()
    void updatePromotions()
  })
  useSeoMetaParameters(() => ({ categoryName: categoryName.value, isArchived: String(isArchive.value) }))

  const isReady = computed(() => {
    // An empty list would look like an answer.
    if (retriedCategory.value === categoryId.value || store.activeCategoryId !== categoryId.value) return false
    return categoryId.value ? store.promotionIsReady : store.promotionsLoaded
  })

  // The archive is one section without a title. Without a category in the address each section
  // bears its name; with one, only those with `hasCategory` do, and none when the category is the
  // customer's own. Sections of 3 and 0 promotions leave one, so no title stands over nothing.
  const sections = computed((): Section[] => {
    const all = isArchive.value
      ? [{ id: categoryId.value, title: '', promotions: store.listedPromotions }]
      : store.promotionsByCategory.map(({ id, name, value, hasCategory }) => ({
          id,
          title: !categoryId.value || (hasCategory && !isOfType(CUSTOMER)) ? name : '',
          promotions: value,
        }))
    return all.filter(({ promotions }) => promotions.length > 0)
  })

  return {
    categoryId,
    isReady,
    failure: computed(() => (lastFailure.value?.category === categoryId.value ? lastFailure.value.error : undefined)),
    retry,
    isArchive,
    sections,
    heading: computed(() =>
      store.isMyActions && store.listedPromotions.length > 0 && categoryName.value ? $t('DUV2_ACTIVE') : '',
    ),
    finished: computed(() => (store.isMyActions ? store.finishedPromotions : [])),
    archiveLink: computed(() => ({
      name: RouteName.PROMOTIONS,
      params: { categoryId: store.categoryIdByCategoryType(ARCHIVED) },
    })),
  }
}
