import type { NavigationConfigId } from './NavigationConfigId'

/** The names are the server's: check them with `isIconNameValue` before an icon is drawn. */
export type NavigationIcon = string | { name?: string | undefined; size: string }

/** One entry of a menu. */
export interface NavigationItem {
  id: string
  routeName?: string
  url?: string
  caption?: string
  label?: string
  icon?: NavigationIcon
  iconSrc?: string
  /** An image from the CDN. */
  iconCdn?: string | { src: string; width?: string; height?: string }
  children?: readonly NavigationItem[]
  /** For the component that shows the entry. */
  props?: Readonly<Record<string, string | number | boolean>>
  asModal?: boolean
  /** From the server: active, or not, whatever the page. */
  isActive?: boolean
  badge?: string
  progress?: number
  suffixText?: string
  /** A mark at the end of a row of the profile: "VBadge" draws the label as a badge, "span" as a counter. */
  suffix?: { component: string; label: string }
  /** A row of the profile that is done has no chevron. */
  done?: boolean
  parentId?: string | null
  type?: string
  /** Routes on which the entry counts as active. */
  navigatedFrom?: readonly string[]
}

export type NavigationConfig = Readonly<Partial<Record<NavigationConfigId, readonly NavigationItem[]>>>
