import { shallowRef } from 'vue'

/** How many titles the open page shows by itself. */
export const shownHeadings = shallowRef(0)
