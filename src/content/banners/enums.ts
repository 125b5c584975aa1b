/** Where on a page a banner is meant to stand. */
export enum BannerLocation {
  TOP = 'top',
  BOTTOM = 'bottom',
  RIGHT = 'right',
  /** A place that a page names itself. */
  CUSTOM = 'custom',
}

export enum BannerCategory {
  DEFAULT = 'default',
  /** Inside the live list; its taps are counted once more. */
  SUPER_LIVE = 'super-live',
}
