import { Theme } from '@/api'
import { darken, standOut } from './contrast'
import type { Sport, ThemedColor } from './types'

/** The dark colour serves wherever there is no light one. */
export function getThemedColor(theme: Theme, colors?: ThemedColor | null): string | undefined {
  return (theme === Theme.LIGHT && colors?.light) || colors?.dark
}

export function getSportBackgroundColor(theme: Theme, sport?: Sport | null): string | undefined {
  return getThemedColor(theme, sport?.representation.background)
}

/** White lettering needs so much to be read, also where it lets a little of the colour through. */
const letteringContrast = 5.4

/** A background for white lettering. Some sports have colours that are too pale for it. */
export function getLetteringBackground(color: string | undefined): string | undefined {
  return color && /^#[\da-f]{6}$/i.test(color) ? standOut(color, '#ffffff', letteringContrast, darken) : color
}
