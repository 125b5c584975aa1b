export interface VScrollbarProps {
  /** Takes the free space of a flexible column. */
  flexFill?: boolean | undefined
  /** As tall as a drop-down list at most. */
  isDropdown?: boolean | undefined
  /** Reports the bottom. */
  useScrollListener?: boolean | undefined
  /** Tells the browser tests which container it is. */
  testEl?: string | undefined
}

export interface ScrollToElementOptions {
  /** Leaves an element alone that can be seen already. */
  onlyIfNeeded?: boolean | undefined
}

/** What a scroll container can be told by its owner. */
export interface ScrollOperations {
  scrollTop: () => void
  scrollDown: () => void
  scrollRight: () => void
  scrollTo: (top: number) => void
  scrollToElement: (element: Element | null | undefined, options?: ScrollToElementOptions) => void
}
