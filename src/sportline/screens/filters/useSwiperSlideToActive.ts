import { useRootStore } from '@/core/app/stores/root'
import type VSwiperCss from '@/ui-kit/navigation/VSwiperCss.vue'
import { nextFrame } from '@/core/utils/dom'
import { watch, type Ref } from 'vue'

type Swiper = Pick<InstanceType<typeof VSwiperCss>, 'slideToSlide'>

/** Centres the active slide of a strip when the strip appears, and whenever `slideToActive` is called. */
export function useSwiperSlideToActive(swiper: Readonly<Ref<Swiper | null>>, activeIndex: Readonly<Ref<number>>) {
  async function slideToActive(smooth = false): Promise<void> {
    await nextFrame()
    swiper.value?.slideToSlide(activeIndex.value, { isCentered: true, smooth })
  }

  watch(swiper, () => slideToActive(true))
  // The first page is drawn while the application is still hidden, and nothing has a width to scroll in.
  const root = useRootStore()
  watch(
    () => root.isAppMainContentLoaded,
    () => slideToActive(),
  )

  return { slideToActive }
}
