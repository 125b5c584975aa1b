import type { ContentInput, SpintaxBatchContentRequest, SpintaxMetadataRequest } from '@/api'
import type { Area, Call } from '../area.ts'
import type { Demo, Language, Text } from '../demo.ts'

interface PageMeta {
  name: string
  title: string
  description: string
}

/** Texts that editors write, by key, and what search engines read of a page. */
export default {
  queries: {
    'system.cms.content': ({ input, world, language }: Call<ContentInput>) => ({
      translations: translationsOf([input.key], world.demo, language),
    }),

    'system.cms.getSpintaxBatch': ({ input, world, language }: Call<SpintaxBatchContentRequest>) => ({
      absent: false,
      url: null,
      key: input.contentKeys[0] ?? null,
      type: null,
      title: null,
      translations: translationsOf(input.contentKeys, world.demo, language),
      updatedAt: null,
      deleted: false,
    }),

    'system.cms.getSpintaxMetadata': ({ input, demo }: Call<SpintaxMetadataRequest>) => {
      const page = demo<PageMeta[]>('cms/seo').find(({ name }) => name === input.routeName)
      return {
        result: 'OK',
        metadata: page ? { title: [{ content: page.title }], meta: [{ description: page.description }] } : null,
      }
    },
  },
} satisfies Area

/** The texts of these keys in every language, put together in their order; nothing when none is known. */
function translationsOf(keys: readonly string[], demo: Demo, language: Language) {
  const files = ['pages', 'blocks', 'landing', 'terms'].map((name) => demo.file<Record<string, Text>>(`cms/${name}`))
  files.push(demo.file<{ texts: Record<string, Text> }>('cms/rules').texts)
  const known = keys.flatMap((key) => files.find((file) => Object.hasOwn(file, key))?.[key] ?? [])
  if (known.length === 0) return []
  return [
    // The client reads the Russian entry whoever the customer is.
    { lang: 'ru_RU', html: known.map((text) => text[language]).join('') },
    { lang: 'en_US', html: known.map((text) => text.en).join('') },
  ]
}
