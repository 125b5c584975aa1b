import { useFirstLoad } from '@/core/app/composables/useFirstLoad'
import { useAppRouter } from '@/core/app/stores/router'
import { useSeoMetaParameters } from '@/core/app/ui-state/page-meta'
import { useTheme } from '@/core/app/ui-state/theme'
import { RouteName } from '@/core/routing'
import { computed, watch } from 'vue'
import { useRoute } from 'vue-router'
import { usePartnersModule } from './partners.module'

/** The partner in the address. One that the list lacks gives way to the not-found page. */
export function usePartnerPage() {
  const route = useRoute()
  const router = useAppRouter()
  const { isDark } = useTheme()
  const { state, getters, actions } = usePartnersModule()
  const { isLoaded, failure, retry } = useFirstLoad(() => actions.fetchPartners())

  /** Empty once the customer is on another page, from which a late answer must not pull him away. */
  const partnerUrl = computed(() => String(route.params['partnerUrl'] ?? ''))
  const partner = computed(() => (partnerUrl.value ? getters.partnerInfo(partnerUrl.value) : null))
  const slides = computed(() => getters.partnerSlides(partnerUrl.value, isDark.value))
  const leagueAddress = computed(() => getters.leagueStringLocation)

  useSeoMetaParameters(() => ({ partnerUrl: partnerUrl.value }))

  watch(
    () => partnerUrl.value !== '' && !partner.value && (isLoaded.value || state.items.length > 0),
    async (isUnknown) => {
      // With an entry of its own, Back would lead here and from here there again.
      if (isUnknown) await router.replace({ name: RouteName.ERROR_NOT_FOUND_404 })
    },
    { immediate: true },
  )

  watch(
    () => partner.value?.url,
    () => {
      if (partner.value && !partner.value.contentPage) console.warn(`Missing partner content for ${partner.value.name}`)
    },
    { immediate: true },
  )

  const onPartnerBannerButtonClick = () => router.push(leagueAddress.value)

  return { failure, retry, partner, slides, leagueAddress, onPartnerBannerButtonClick }
}
