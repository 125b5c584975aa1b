import type VSwiperCss from '@/ui-kit/navigation/VSwiperCss.vue'
import type { VSwiperScrollEvent } from '@/ui-kit/navigation/VSwiperCss.vue'
import { onMounted, watch, type Ref } from 'vue'

type Swiper = Readonly<Ref<Pick<InstanceType<typeof VSwiperCss>, 'slideToSlide' | 'getActiveSlideIndex'> | null>>

/** Keeps the large carousel and the thumbnails at the file in view, whichever of them the customer moves. */
export function useViewerPaging(
  content: Swiper,
  strip: Swiper,
  getActiveIndex: () => number,
  report: (index: number) => void,
) {
  /** Where the carousel glides by our own order. The slides that it passes on the way are nobody's choice. */
  let target: number | undefined

  function show(index: number, smooth: boolean) {
    if (index < 0) return
    if (target !== undefined || content.value?.getActiveSlideIndex() !== index) {
      target = index
      content.value?.slideToSlide(index, { smooth })
    }
    strip.value?.slideToSlide(index, { isCentered: true, smooth })
  }
  onMounted(() => show(getActiveIndex(), false))
  watch(getActiveIndex, (index) => show(index, true))

  function followScroll({ activeSlide }: Pick<VSwiperScrollEvent, 'activeSlide'>) {
    if (activeSlide === target) target = undefined
    else if (target === undefined && activeSlide >= 0 && activeSlide !== getActiveIndex()) report(activeSlide)
  }

  /** A finger stops the glide wherever it is. */
  const takeOver = () => void (target = undefined)

  return { followScroll, takeOver }
}
