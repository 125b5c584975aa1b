/**
 * Names seven keys for what a swiper shares: its state and its slide functions. They are plain
 * strings, not symbols, so equal text is the same key.
 */
export const SwiperProvideKey = Object.freeze({
  State: 'swiperState',
  OnSlideToggle: 'onSlideToggle',
  SlideToSlide: 'slideToSlide',
  SlideToNextSlide: 'slideToNextSlide',
  SlideToPreviousSlide: 'slideToPreviousSlide',
  SlideToNextVisibleSlide: 'slideToNextVisibleSlide',
  SlideToPreviousVisibleSlide: 'slideToPreviousVisibleSlide',
})
export type SwiperProvideKey = (typeof SwiperProvideKey)[keyof typeof SwiperProvideKey]
