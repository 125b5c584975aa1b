import { shallowRef } from 'vue'

/** How many titles the open page shows by itself. */
export const shownHeadings = shallowRef(0)

/** The frame's own, while the page shows none. It comes after the first screen. */
export const frameHeading = shallowRef<Element | null>(null)
