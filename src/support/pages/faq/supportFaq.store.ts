import { getFAQCategories, getFAQItems, type FaqCategory } from '@/api'
import { getApiClient } from '@/api/client'
import { isRecord } from '@/core/guards'
import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import { groupFaqItems, type FaqItemGroup } from './faqGroups'

/** Two FAQs live side by side, each with its own switch: the old one on a single page, and the categories. */
export const useSupportFaqStore = defineStore('supportFaq', () => {
  /** The one-page FAQ. */
  const faqCategories = shallowRef<readonly FaqItemGroup[]>([])
  /** The categories, with a page each. */
  const faqs = shallowRef<readonly FaqCategory[]>([])
  const searchText = shallowRef('')
  /** Whether the next opening of the support page or the one-page FAQ is reported as a visit. */
  const isYandexMetrikaAllowed = shallowRef(false)

  async function fetchCategories(silent = false): Promise<void> {
    const { items } = await getFAQItems(getApiClient(), (data) => data.queries.faq.getList, { options: {} }, { silent })
    faqCategories.value = groupFaqItems(items?.filter(isRecord) ?? [])
  }

  async function fetchFaqCategories(silent = false): Promise<void> {
    const { categories } = await getFAQCategories(
      getApiClient(),
      (data) => data.queries.faq.getCategories,
      {},
      { silent },
    )
    faqs.value = categories?.filter(isRecord) ?? []
  }

  return {
    faqCategories,
    faqs,
    searchText,
    isYandexMetrikaAllowed,
    fetchCategories,
    fetchFaqCategories,
    setSearchText: (text: string) => void (searchText.value = text),
    setIsYandexMetrikaAllowed: (flag: boolean) => void (isYandexMetrikaAllowed.value = flag),
  }
})
