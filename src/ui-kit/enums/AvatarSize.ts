/**
 * Lists three avatar sizes, each value repeating the number in its key.
 */
export const AvatarSize = Object.freeze({
  SIZE_36: 'size-36',
  SIZE_44: 'size-44',
  SIZE_68: 'size-68',
})
export type AvatarSize = (typeof AvatarSize)[keyof typeof AvatarSize]
