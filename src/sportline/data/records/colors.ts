import { Theme } from '@/api'
import type { Sport, ThemedColor } from './types'

/** The dark colour serves wherever there is no light one. */
export function getThemedColor(theme: Theme, colors?: ThemedColor | null): string | undefined {
  return (theme === Theme.LIGHT && colors?.light) || colors?.dark
}

export function getSportBackgroundColor(theme: Theme, sport?: Sport | null): string | undefined {
  return getThemedColor(theme, sport?.representation.background)
}
