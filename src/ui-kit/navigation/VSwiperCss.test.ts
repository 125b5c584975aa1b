/*
 * Checks the carousel's arithmetic on a made-up layout: which slide is first in view, which arrows
 * show and where each call scrolls to. mountCarousel gives the row and slides their sizes after
 * mounting, and a scroll event makes the carousel read them. Scrolling itself is replaced by a
 * spy, so the tests compare requested positions and the row stays put.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h, nextTick, shallowRef } from 'vue'
import SwiperNavigationButtons from './SwiperNavigationButtons.vue'
import { useSwiperNavigation } from './useSwiperNavigation'
import VSwiperCss from './VSwiperCss.vue'
import VSwiperSlide from './VSwiperSlide.vue'

/**
 * Layout properties such as offsetWidth have no setter, so they are defined on the element itself,
 * over the inherited getters.
 */
const set = (element: Element, layout: Record<string, number>) => {
  for (const [name, value] of Object.entries(layout)) {
    Object.defineProperty(element, name, { configurable: true, value })
  }
}

/** Slides of 100 px in a row of 250 px: at the start the third one is cut off. */
async function mountCarousel({ slides = 6, width = 100, at = 0, ...props } = {}) {
  const count = shallowRef(slides)
  let inside!: ReturnType<typeof useSwiperNavigation>
  // Draws nothing; it exists to call the composable from inside the carousel, where a component in
  // the slot would. The void keeps setup from returning its result as state.
  const Content = { setup: () => void (inside = useSwiperNavigation()), render: () => null }
  const carousel = mount(VSwiperCss, {
    props,
    slots: {
      default: () => Array.from({ length: count.value }, (_, index) => h(VSwiperSlide, { key: index })),
      'pagination-footer': () => [h(Content), h(SwiperNavigationButtons)],
    },
  })
  const row = carousel.get<HTMLElement>('.swiper__row').element
  // Six slides of 100 px make 600 px, so the row can scroll 350 px at most.
  set(row, { offsetWidth: 250, scrollWidth: slides * width })
  carousel.findAll('.swiper-slide').forEach(({ element }, index) => {
    set(element, { offsetLeft: index * width, offsetWidth: width })
  })
  const scroll = async (left: number) => {
    // Setting the position here is not enough; the event that a browser would send is dispatched
    // by hand.
    row.scrollLeft = left
    row.dispatchEvent(new Event('scroll'))
    await nextTick()
  }
  if (at) await scroll(at)
  // Placed after the first scroll, so the list holds just the requests made by the test.
  const goes = vi.spyOn(row, 'scrollTo').mockImplementation(() => {})
  const wentTo = () => goes.mock.calls.map(([options]) => (options as unknown as ScrollToOptions).left)
  return { carousel, count, inside, scroll, wentTo }
}

// There is 1 px of tolerance: slide 1 starts at 100, so 99 already counts as slide 1 and 98 does
// not. Likewise 349.5 of 350 is the end, and the arrow on is gone. Two slides fit into 250 px and
// need no arrows; without slides the index is -1.
it.each([
  { at: 0, first: 0, arrows: 'on' },
  { at: 99, first: 1, arrows: 'back, on' },
  { at: 98, first: 0, arrows: 'back, on' },
  { at: 349.5, first: 3, arrows: 'back' },
  { at: 0, slides: 2, first: 0, arrows: '' },
  { at: 0, slides: 0, first: -1, arrows: '' },
])('at $at px of $slides slides the first in view is $first, and the arrows are "$arrows"', async (row) => {
  const { carousel, scroll } = await mountCarousel({ slides: row.slides ?? 6 })
  // The sizes were set after mounting, so no arrow shows until the first scroll event.
  expect(carousel.findAll('.swiper-navigation button')).toHaveLength(0)
  await scroll(row.at)
  const shown = carousel
    .findAll('.swiper-navigation__side')
    .map((side) => (side.classes('swiper-navigation__side--next') ? 'on' : 'back'))
  expect(shown.join(', ')).toBe(row.arrows)
  expect(carousel.emitted('scroll')).toEqual([
    [expect.objectContaining({ scrollLeft: row.at, activeSlide: row.first })],
  ])
})

type Carousel = Awaited<ReturnType<typeof mountCarousel>>['carousel']
// Steps beyond either end stop at the last or first slide. Centring slide 3 gives 300 - (250 -
// 100) / 2 = 225; a slide of 300 px is wider than the row and goes to its own start, 300, not
// further.
it.each<{ does: string; at?: number; width?: number; act: (vm: Carousel['vm']) => void; to: number[] }>([
  { does: 'one on', at: 100, act: (vm) => vm.slideToNextSlide(), to: [200] },
  { does: 'beyond the end', act: (vm) => vm.slideToNextSlide(9), to: [500] },
  { does: 'one back', at: 200, act: (vm) => vm.slideToPreviousSlide(), to: [100] },
  { does: 'beyond the start', at: 100, act: (vm) => vm.slideToPreviousSlide(3), to: [0] },
  { does: 'into the middle', act: (vm) => vm.slideToSlide(3, { isCentered: true }), to: [225] },
  { does: 'into the middle, too wide', width: 300, act: (vm) => vm.slideToSlide(1, { isCentered: true }), to: [300] },
  { does: 'to a slide that is missing', act: (vm) => vm.slideToSlide(9), to: [] },
  { does: 'to the start', at: 200, act: (vm) => vm.resetScrollPosition(), to: [0] },
])('goes $does', async ({ act, to, ...row }) => {
  const { carousel, wentTo } = await mountCarousel(row)
  act(carousel.vm)
  expect(wentTo()).toEqual(to)
})

it('stays where it is without slides', async () => {
  const { carousel, wentTo } = await mountCarousel({ slides: 0 })
  carousel.vm.slideToNextSlide()
  carousel.vm.slideToPreviousSlide()
  expect(wentTo()).toEqual([])
})

// At 0 the edge of 250 cuts the slide at 200, which becomes the next start; at 260 the edge is 510
// and cuts the one at 500. With isBlock the row goes by one slide.
it.each<{ at: number; isBlock?: boolean; on: number[]; back: number[] }>([
  { at: 0, on: [200], back: [] },
  { at: 260, on: [500], back: [0] },
  { at: 100, isBlock: true, on: [200], back: [0] },
])('brings the next part of the row into view from $at px (block: $isBlock)', async ({ on, back, ...row }) => {
  const { inside, wentTo } = await mountCarousel(row)
  inside.slideToNextVisibleSlide()
  // Starts from the same position as the call before, since the replaced scrollTo moved nothing.
  inside.slideToPreviousVisibleSlide()
  expect(wentTo()).toEqual([...on, ...back])
})

it('counts its slides, also when one has left', async () => {
  const { inside, count } = await mountCarousel({ slides: 3 })
  expect(inside.swiperState?.slidesCounter.value).toBe(3)
  count.value = 2
  // The count drops once the redraw has removed the slide, so the test waits for it.
  await vi.waitFor(() => expect(inside.swiperState?.slidesCounter.value).toBe(2))
})
