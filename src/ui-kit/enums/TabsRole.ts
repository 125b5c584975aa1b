export const TabsRole = Object.freeze({
  /** The strip leads to pages. */
  NAVIGATION: 'navigation',
  /** The strip changes what the page shows. */
  TAB_LIST: 'tablist',
})
export type TabsRole = (typeof TabsRole)[keyof typeof TabsRole]
