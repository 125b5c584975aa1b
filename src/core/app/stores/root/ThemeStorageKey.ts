/**
 * Keys in local storage under which the theme settings are found.
 */
export enum ThemeStorageKey {
  THEME = 'theme',
  FIRST_THEME = 'firstTheme',
  IS_AUTO_THEME = 'isAutoTheme',
}
