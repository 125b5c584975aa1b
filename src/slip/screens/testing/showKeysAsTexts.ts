import { stubOperations } from '@/api/client/testing/stubOperations'
import { useI18nStore } from '@/core/app/i18n'

/** Every text is its own translation key, and the site's settings never arrive. */
export async function showKeysAsTexts(): Promise<void> {
  stubOperations({
    getRootSettings: () => new Promise(() => {}),
    getTranslations: ({ keys }: { keys: string[] }) => ({ translations: keys.map((key) => ({ key, value: key })) }),
  })
  await useI18nStore().loadPrimaryKeys()
}
