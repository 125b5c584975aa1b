import { EnvKey, getEnv } from '@/core/env'

/** The style sheets know the product under another name than the server does. */
const productClass = 'zarnru'

const { PRODUCT, RENDERING, PLATFORM, MODERNITY, ENV, SKIN, OS, LAYOUT, BROWSER } = EnvKey
const decorating = [PRODUCT, RENDERING, PLATFORM, MODERNITY, ENV, SKIN, OS, LAYOUT, BROWSER]

/** The root element's classes: one for each fact of the build, and one for the theme. */
export function getAppCssClasses(theme?: string): string[] {
  const facts = decorating.map((key) => [key, key === PRODUCT ? productClass : getEnv(key)] as const)
  return [
    ...facts.filter(([, value]) => value).map(([key, value]) => `app__${key}--${value}`),
    ...(theme ? [`app__theme--${theme.toLowerCase()}`] : []),
  ]
}
