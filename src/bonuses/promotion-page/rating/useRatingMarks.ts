import { PromotionRating } from '@/api'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { noop, Timer } from '@/core/async'
import { RouteName } from '@/core/routing'
import { useWhileShown } from '@/core/utils/dom'
import { computed, shallowReadonly, shallowRef, watch } from 'vue'
import { useRouter } from 'vue-router'
import { usePromotionsStore } from '../../promotions/promotions.store'
import { PromotionLikeChange, type PromotionRecord } from '../../promotions/records'

const { POSITIVE } = PromotionRating

/** The customer's like or dislike during one opening of a promotion, and the short offer to say why. */
export function useRatingMarks(getPromotion: () => PromotionRecord, isLoaded: () => boolean) {
  const router = useRouter()
  const auth = useAuthStore()
  const store = usePromotionsStore()
  const siteConfig = useSiteConfigStore()

  const rating = shallowRef<PromotionRating | null>(null)
  /** A tap before that would be undone by the server's older word. */
  const areMarksRead = shallowRef(false)
  const isEnabled = computed(() => areMarksRead.value && store.isRateButtonEnabled)

  store.setInitialLikes(0)
  store.setRateButtonEnabled(true)
  watch(
    isLoaded,
    (loaded) => {
      if (!loaded || areMarksRead.value) return
      areMarksRead.value = true
      rating.value = getPromotion().customerRating ?? null
      store.setInitialLikes(getPromotion().likes ?? 0)
    },
    { immediate: true },
  )

  /** The seconds that are left of the offer; null while there is none. */
  const feedbackCountdown = shallowRef<number | null>(null)
  let interval = 0

  function stopCountdown() {
    Timer.clearInterval(interval)
    feedbackCountdown.value = null
  }
  useWhileShown(noop, stopCountdown)

  function startCountdown() {
    let left = siteConfig.promotionsLikeFeedbackCountdown
    feedbackCountdown.value = left
    interval = Timer.setInterval(() => {
      left -= 1
      if (left > 0) feedbackCountdown.value = left
      else stopCountdown()
    }, 1000)
  }

  const goToLogin = () => void router.push({ name: RouteName.LOGIN })

  /** A second tap on the same mark takes it back. */
  async function rate(pressed: PromotionRating): Promise<void> {
    const { id } = getPromotion()
    if (!auth.isLoggedIn) return goToLogin()
    if (!isEnabled.value || !id) return

    const before = rating.value
    rating.value = before === pressed ? null : pressed
    if (before === POSITIVE) store.setLikes(PromotionLikeChange.DECREASE)
    if (rating.value === POSITIVE) store.setLikes(PromotionLikeChange.INCREASE)
    stopCountdown()
    if (rating.value) startCountdown()
    await store.promotionRate({ id, rating: rating.value })
  }

  /** Gives whether the form may open: the session can end while the offer stands. */
  function acceptOffer(): boolean {
    stopCountdown()
    if (auth.isLoggedIn) return true
    rating.value = null
    goToLogin()
    return false
  }

  return {
    rating: shallowReadonly(rating),
    feedbackCountdown: shallowReadonly(feedbackCountdown),
    isEnabled,
    rate,
    acceptOffer,
  }
}
