import { inject, type Ref } from 'vue'
import { SwiperProvideKey } from '../enums'

/** What a carousel tells everything drawn inside it. */
export interface SwiperState {
  slidesCounter: Ref<number>
  /** The first slide in view; -1 when there is none. */
  activeSlideIndex: Ref<number>
  isPreviousButtonAllowed: Ref<boolean>
  isNextButtonAllowed: Ref<boolean>
}

export interface SlideOptions {
  isCentered?: boolean
  smooth?: boolean
}

const nothing = () => {}

/** The enclosing carousel; outside of one there is no state, and the actions do nothing. */
export function useSwiperNavigation() {
  return {
    swiperState: inject<SwiperState | undefined>(SwiperProvideKey.State, undefined),
    slideToSlide: inject<(index: number, options?: SlideOptions) => void>(SwiperProvideKey.SlideToSlide, nothing),
    slideToNextSlide: inject<(step?: number) => void>(SwiperProvideKey.SlideToNextSlide, nothing),
    slideToPreviousSlide: inject<(step?: number) => void>(SwiperProvideKey.SlideToPreviousSlide, nothing),
    slideToNextVisibleSlide: inject<() => void>(SwiperProvideKey.SlideToNextVisibleSlide, nothing),
    slideToPreviousVisibleSlide: inject<() => void>(SwiperProvideKey.SlideToPreviousVisibleSlide, nothing),
  }
}
