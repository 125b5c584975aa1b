/**
 * Lists five tab types; exactly one value applies at a time.
 */
export const TabsType = Object.freeze({
  SMALL: 'small',
  UPPERCASE: 'uppercase',
  NORMAL: 'normal',
  LARGE: 'large',
  BORDERED: 'bordered',
})
export type TabsType = (typeof TabsType)[keyof typeof TabsType]
