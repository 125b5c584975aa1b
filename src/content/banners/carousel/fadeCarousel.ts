import { inject, type InjectionKey } from 'vue'

export interface FadeCarouselState {
  activeSlideIndex: number
  slidesCount: number
  isDragInProgress: boolean
}

/** What a fade carousel gives the slides, points and buttons inside it. */
export interface FadeCarousel {
  state: Readonly<FadeCarouselState>
  moveToNextSlide: () => void
  moveToPreviousSlide: () => void
  moveToSlide: (index: number) => void
  /** Counts a slide in, and gives the function that counts it out. */
  addSlide: () => () => void
}

export const fadeCarouselKey: InjectionKey<FadeCarousel> = Symbol('fade carousel')

export function useFadeCarousel(): FadeCarousel {
  const carousel = inject(fadeCarouselKey)
  if (!carousel) throw new Error('There is no fade carousel around this component. Put it inside a VFadeCarousel.')
  return carousel
}
