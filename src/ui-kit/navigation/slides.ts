/** The distance from the start of a scrolling row, however deep inside it the slide stands. */
export function offsetWithin(row: HTMLElement, slide: HTMLElement): number {
  let offset = 0
  for (
    let element: Element | null = slide;
    element instanceof HTMLElement && element !== row;
    element = element.offsetParent
  ) {
    offset += element.offsetLeft
  }
  return offset
}

/** Where a slide's content ends: the room around it does not count as seen. */
function contentEnd(row: HTMLElement, slide: HTMLElement): number {
  const { paddingLeft, paddingRight } = getComputedStyle(slide)
  const padding = [paddingLeft, paddingRight].reduce((sum, width) => sum + (Number.parseInt(width) || 0), 0)
  return offsetWithin(row, slide) + slide.offsetWidth - 1 - padding
}

export function firstVisibleSlide(row: HTMLElement, slides: readonly HTMLElement[]): number {
  const start = row.scrollLeft
  return slides.findIndex((slide) => {
    const end = contentEnd(row, slide)
    return end > start && end <= start + row.offsetWidth
  })
}

/** Positions come in fractions of a pixel: less than a whole one is no way to go. */
export function scrollableWays({ scrollLeft, offsetWidth, scrollWidth }: HTMLElement) {
  const isWider = scrollWidth > offsetWidth
  return { back: isWider && scrollLeft > 0, on: isWider && scrollWidth - offsetWidth - scrollLeft >= 1 }
}
