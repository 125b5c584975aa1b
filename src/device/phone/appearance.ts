/*
 * Reads the phone's theme and sets its bars and splash screen without letting a failure reach the
 * caller. A missing bar or splash screen is passed over silently, while an error is logged.
 */
import { logger } from '@/core/logging'
import { getPhonePlugins, inTime } from '@/device/plugins'

/** The phone's own setting; dark when it does not tell. */
export async function getAutoTheme(): Promise<'DARK' | 'LIGHT'> {
  try {
    const { theme } = getPhonePlugins()
    // Thrown so that a missing plug-in is logged and answered like a failed one.
    if (!theme) throw new Error('The phone tells no theme.')
    // The `await` must stay inside the `try`, or a rejection would bypass the dark default.
    return (await inTime(theme.isDark())) ? 'DARK' : 'LIGHT'
  } catch (error) {
    logger.error('[ThemePlugin]: getTheme', error)
    return 'DARK'
  }
}

export function changeStatusBarColor(isDarkContent: boolean): void {
  attempt('change the status bar', () => getPhonePlugins().statusBar?.setDarkContent(isDarkContent))
}

export function changeNavbarColor(colour: string, hasDarkButtons: boolean): void {
  attempt('change the navigation bar', () => getPhonePlugins().navigationBar?.setColour(colour, hasDarkButtons))
}

export function hideSplashscreen(): void {
  attempt('hide the splash screen', () => getPhonePlugins().splashScreen?.hide())
}

/**
 * Catches what the action throws before it returns, not a promise that rejects later.
 */
function attempt(what: string, action: () => void): void {
  try {
    action()
  } catch (error) {
    logger.warn(`[Phone] Failed to ${what}`, error)
  }
}
