import { onActivated, onDeactivated, onScopeDispose, shallowRef, watch } from 'vue'
import type { MetaScript, MetaTag } from './pageHead'

export interface PageHead {
  title?: () => string
  lang?: () => string
  /** Classes of the root element. Those that others have put there stay. */
  classes?: () => readonly string[]
  /** One for each name. */
  tags?: () => readonly Pick<MetaTag, 'name' | 'content'>[]
  scripts?: () => readonly MetaScript[]
}

/** Elements that some component has made; the others in the head belong to the page itself. */
const made = new WeakSet<Element>()

function make<Tag extends 'meta' | 'script'>(tag: Tag, properties: Partial<HTMLElementTagNameMap[Tag]>) {
  const element = Object.assign(document.createElement(tag), properties)
  made.add(element)
  document.head.append(element)
  return element
}

function createTagWriter() {
  const tags = new Map<string, HTMLMetaElement>()
  return (wanted: readonly Pick<MetaTag, 'name' | 'content'>[]) => {
    const contents = new Map(wanted.map(({ name, content }) => [name, content]))
    for (const [name, tag] of tags) {
      if (contents.has(name)) continue
      tag.remove()
      tags.delete(name)
    }
    for (const [name, content] of contents) {
      const tag = tags.get(name)
      if (tag) tag.content = content
      else {
        for (const old of document.head.querySelectorAll('meta')) if (old.name === name && !made.has(old)) old.remove()
        tags.set(name, make('meta', { name, content }))
      }
    }
  }
}

/** Keeps the document's head and root element as the component says, for as long as it is on the screen. */
export function usePageHead({ title, lang, classes, tags, scripts }: PageHead): void {
  const root = document.documentElement
  const isShown = shallowRef(true)
  onActivated(() => (isShown.value = true))
  onDeactivated(() => (isShown.value = false))

  function keep<Value>(read: (() => readonly Value[]) | undefined, write: (values: readonly Value[]) => void) {
    if (!read) return
    watch(() => (isShown.value ? read() : []), write, { immediate: true })
    onScopeDispose(() => write([]))
  }

  // The root component alone says these two, and it stays.
  if (title) watch(title, (text) => (document.title = text), { immediate: true })
  if (lang) watch(lang, (language) => (root.lang = language), { immediate: true })

  let ownClasses: readonly string[] = []
  keep(classes, (wanted) => {
    root.classList.remove(...ownClasses.filter((name) => !wanted.includes(name)))
    root.classList.add(...wanted)
    ownClasses = wanted
  })
  keep(tags, createTagWriter())
  let ownScripts: readonly HTMLScriptElement[] = []
  keep(scripts, (wanted) => {
    for (const script of ownScripts) script.remove()
    ownScripts = wanted.map(({ type, innerHTML }) => make('script', { type, textContent: innerHTML }))
  })
}
