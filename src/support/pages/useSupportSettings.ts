import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useAuthStore } from '@/core/app/stores/session'
import { computed } from 'vue'
import { useSupportFaqStore } from './faq/supportFaq.store'

/** Only a customer can be called back, and only while somebody is there to call. */
export function isCallbackOffered(): boolean {
  const support = useSiteConfigStore().supportBlock
  return Boolean(useAuthStore().isLoggedIn && support?.callbackEnabled && support.isCallCenterWorking)
}

/** Which ways to reach support are open. */
export function useSupportSettings() {
  const siteConfig = useSiteConfigStore()
  const faq = useSupportFaqStore()

  return {
    categoryByUrlId: (urlId: string) => faq.faqs.find((category) => category.urlId === urlId),
    faqEnabled: computed(() => siteConfig.isOldFaqEnabled),
    callbackEnabled: computed(isCallbackOffered),
  }
}
