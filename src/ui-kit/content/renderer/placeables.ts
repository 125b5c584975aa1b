import { logger } from '@/core/logging'
import { shallowReactive, type Component, type FunctionalComponent } from 'vue'
import VDynamicContentLink from '../markup/VDynamicContentLink.vue'
import { isUnknownToBrowser } from './allowed'

type Loader = () => Promise<{ default: Component }>

const kitFiles = import.meta.glob(
  '/src/ui-kit/*/{VButton,VIcon,VImage,VHintBlock,VList,VListItem,VListItemExtended,VListItemAccordion,VSubHeader,VBrand,TextSlotPlaceholder}.vue',
) as Record<string, Loader>
// Whoever wants texts to place a component puts it into a folder called "markup"; nobody edits a list.
const ownersFiles = import.meta.glob(['/src/**/markup/[A-Z]*.{vue,ts}', '!/src/**/*.{test,story}.*']) as Record<
  string,
  Loader
>

const shortNames: Readonly<Record<string, string>> = {
  VButton: 'Button',
  VList: 'List',
  VListItem: 'ListItem',
  VListItemExtended: 'ListItemExtended',
  VListItemAccordion: 'ListItemAccordion',
  VSubHeader: 'SubHeader',
  VBrand: 'Brand',
}

const loaders = new Map<string, Loader>()
for (const [path, load] of Object.entries({ ...kitFiles, ...ownersFiles })) {
  const name = /([^/]+)\.\w+$/.exec(path)?.[1] ?? path
  loaders.set(name, load)
  if (shortNames[name]) loaders.set(shortNames[name], load)
}

export const placeableNames = (): string[] => [...loaders.keys()]

const toHyphenated = (name: string) => name.replace(/(?!^)[A-Z]/g, '-$&').toLowerCase()
const hyphenatedNames = new Map([...loaders.keys()].map((name) => [toHyphenated(name), name]))

/** The component that a name in a text means. The hyphenated form must leave HTML's own names alone. */
export function toPlaceableName(name: string): string | undefined {
  if (name.toLowerCase() === 'a') return 'VDynamicContentLink'
  if (loaders.has(name)) return name
  const hyphenated = hyphenatedNames.get(name)
  return hyphenated && isUnknownToBrowser(name) ? hyphenated : undefined
}

/** Stands in for a component whose code could not be loaded: the words in it are still there to be read. */
const ContentOnly: FunctionalComponent = (_, { slots }) => slots['default']?.()

// Nearly every text has links; they must not appear later than the words around them.
const loaded = shallowReactive(new Map<string, Component>([['VDynamicContentLink', VDynamicContentLink]]))
const loading = new Map<string, Promise<void>>()

/** Undefined until the component's code is there; who asks while drawing is drawn anew then. */
export const findPlaceable = (name: string): Component | undefined => loaded.get(name)

export function loadPlaceable(name: string): void {
  const load = loaders.get(name)
  const known = loaded.get(name)
  if (!load || loading.has(name) || (known && known !== ContentOnly)) return
  const attempt = load()
    .then(({ default: component }) => void loaded.set(name, component))
    .catch((error: unknown) => {
      logger.warn(`[Markup] ${name} has not been loaded`, error)
      loaded.set(name, ContentOnly)
    })
    .finally(() => loading.delete(name))
  loading.set(name, attempt)
}

/** Settles when no text waits for a component. */
export async function allPlaceablesLoaded(): Promise<void> {
  while (loading.size > 0) await Promise.all(loading.values())
}
