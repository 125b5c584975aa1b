import { logger } from '@/core/logging'
import { shallowReactive, type Component, type FunctionalComponent } from 'vue'
import VButton from '../../base/VButton.vue'
import VIcon from '../../icons/VIcon.vue'
import VDynamicContentLink from '../VDynamicContentLink.vue'
import { isUnknownToBrowser } from './allowed'

type Loader = () => Promise<{ default: Component }>

const kitFiles = import.meta.glob(
  '/src/ui-kit/*/{VImage,VHintBlock,VList,VListItem,VListItemExtended,VListItemAccordion,VSubHeader,VBrand,TextSlotPlaceholder}.vue',
) as Record<string, Loader>
// Whoever wants texts to place a component puts it into a folder called "markup"; nobody edits a list.
const ownersFiles = import.meta.glob(['/src/**/markup/[A-Z]*.{vue,ts}', '!/src/**/*.{test,story}.*']) as Record<
  string,
  Loader
>

/** Nearly every text has links, and the whole application draws buttons and icons: these need no loading. */
const ready = { VDynamicContentLink, VButton, Button: VButton, VIcon }

const shortNames: Readonly<Record<string, string>> = {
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

export const placeableNames = (): string[] => [...Object.keys(ready), ...loaders.keys()]

const toHyphenated = (name: string) => name.replace(/(?!^)[A-Z]/g, '-$&').toLowerCase()
const hyphenatedNames = new Map(placeableNames().map((name) => [toHyphenated(name), name]))

/** The component that a name in a text means. The hyphenated form must leave HTML's own names alone. */
export function toPlaceableName(name: string): string | undefined {
  if (name.toLowerCase() === 'a') return 'VDynamicContentLink'
  if (loaders.has(name) || Object.hasOwn(ready, name)) return name
  const hyphenated = hyphenatedNames.get(name)
  return hyphenated && isUnknownToBrowser(name) ? hyphenated : undefined
}

/** Stands in for a component whose code could not be loaded: the words in it are still there to be read. */
const ContentOnly: FunctionalComponent = (_, { slots }) => slots['default']?.()

const loaded = shallowReactive(new Map<string, Component>(Object.entries(ready)))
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
