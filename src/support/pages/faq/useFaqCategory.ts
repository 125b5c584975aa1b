import { useAppRouter } from '@/core/app/stores/router'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { RouteName } from '@/core/routing'
import { useIsStanding } from '@/core/utils/dom'
import { computed, shallowReadonly, shallowRef, watch } from 'vue'
import { useRoute } from 'vue-router'
import { useSupportSettings } from '../useSupportSettings'
import { useSupportFaqStore } from './supportFaq.store'

/** The category and the entry that the route names. */
export function useFaqCategory() {
  const route = useRoute()
  const { categoryByUrlId } = useSupportSettings()
  const category = computed(() => categoryByUrlId(String(route.params['category'])))
  const entry = computed(() => category.value?.items?.find(({ urlId }) => urlId === route.params['item']))
  return { category, entry }
}

/**
 * Loads the categories for a page that was opened by its address. The error pages take this page's place in the
 * history: from a step of their own, Back would lead here and so to them again.
 */
export function useFaqGate(isFound: () => boolean) {
  const route = useRoute()
  const router = useAppRouter()
  const siteConfig = useSiteConfigStore()
  const faq = useSupportFaqStore()
  const isStanding = useIsStanding()
  const { name } = route
  const isOpen = () => isStanding() && route.name === name
  const failure = shallowRef<unknown>()

  async function load() {
    failure.value = undefined
    try {
      await faq.fetchFaqCategories()
    } catch (error) {
      failure.value = error
      throw error
    }
  }

  async function check() {
    if (!isOpen()) return
    if (!siteConfig.isFaqBlockEnabled) {
      await router.replace({ name: RouteName.ERROR_FORBIDDEN_403 })
      return
    }
    if (faq.faqs.length === 0) await load()
    if (isOpen() && !isFound()) await router.replace({ name: RouteName.ERROR_NOT_FOUND_404 })
  }
  watch(() => route.path, check, { immediate: true })

  return { failure: shallowReadonly(failure), retry: check }
}
