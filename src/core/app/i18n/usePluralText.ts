import { PluralForm } from '@/core/utils/text'
import { useI18nStore } from './i18n.store'

/**
 * Gives the text that fits a number, out of three whose keys differ only in their ends: `getPluralText(
 * 'DUV2_PLURAL_DAYS', 5)` reads "DUV2_PLURAL_DAYS_MANY". All three are read, so that the next number finds its text.
 */
export function usePluralText(): (keyStart: string, count: number) => string {
  const store = useI18nStore()
  const $t = store.getTranslationFunction()

  return (keyStart, count) => {
    const getForm = (form: string) => $t(`${keyStart}_${form}`, { count })
    return PluralForm.plural([getForm('ONE'), getForm('TWO'), getForm('MANY')], count, store.locale)
  }
}
