import {
  getCmsContentSpintaxBatchTranslations,
  getCmsContentTranslations,
  type GetCmsContentSpintaxBatchTranslationsData,
  type GetCmsContentTranslationsData,
} from '@/api'
import { getApiClient } from '@/api/client'
import { useI18nStore } from '@/core/app/i18n'
import { defineStore } from 'pinia'
import { computed, shallowRef, toValue, type MaybeRefOrGetter, type ShallowRef } from 'vue'

export interface SpintaxRequest {
  keys: readonly string[]
  cmsParams: Readonly<Record<string, unknown>>
  silent: boolean
}

/** A text that can be read, and watched, before it is there. */
class TextSlots<Text> {
  private readonly slots = new Map<string, ShallowRef<Text>>()

  constructor(private readonly initial: Text) {}

  peek(name: string): Text | undefined {
    return this.slots.get(name)?.value
  }

  at(name: string): ShallowRef<Text> {
    const slot = this.slots.get(name) ?? shallowRef(this.initial)
    this.slots.set(name, slot)
    return slot
  }

  fill(text: Text): void {
    for (const slot of this.slots.values()) slot.value = text
  }
}

/** No language tag has a blank. */
const textName = (locale: string, key: string) => `${locale} ${key}`

/** Texts of the content system, in every language that an answer has brought. Who shows one asks for it. */
export const useCmsStore = defineStore('cms', () => {
  const i18n = useI18nStore()
  /** Absent is a text that no answer has carried; an empty one was there. */
  const texts = new TextSlots<string | undefined>(undefined)
  const spintaxTexts = new TextSlots('')
  let resets = 0

  async function fetchCmsContentTranslation({ key, silent }: { key: string; silent?: boolean }): Promise<void> {
    const answer: GetCmsContentTranslationsData = await getCmsContentTranslations(
      getApiClient(),
      (data) => data.queries.system.cms.content,
      { options: { key } },
      { silent },
    )
    for (const { lang, html } of answer?.translations ?? []) texts.at(textName(lang, key)).value = html ?? ''
  }

  /** One text composed of many keys. It is an ornament of the page, so nobody hears of a failure. */
  async function fetchCmsContentSpintaxBatchTranslations({ keys, cmsParams, silent }: SpintaxRequest): Promise<void> {
    const askedAfter = resets
    try {
      const answer: GetCmsContentSpintaxBatchTranslationsData = await getCmsContentSpintaxBatchTranslations(
        getApiClient(),
        (data) => data.queries.system.cms.getSpintaxBatch,
        { options: { contentKeys: [...keys], ...cmsParams } },
        { silent },
      )
      // A reset means that the page shows something else by now.
      if (askedAfter !== resets) return
      for (const { lang, html } of answer?.translations ?? []) spintaxTexts.at(lang).value = html ?? ''
    } catch {
      // The former text stays.
    }
  }

  function resetCmsSpintaxData() {
    resets += 1
    spintaxTexts.fill('')
  }

  function getCmsContent(isSpintax: MaybeRefOrGetter<boolean>, key: MaybeRefOrGetter<string | undefined>) {
    return computed(() => {
      if (toValue(isSpintax)) return spintaxTexts.at(i18n.locale).value
      const wanted = toValue(key)
      return wanted ? texts.at(textName(i18n.locale, wanted)).value : undefined
    })
  }

  return {
    fetchCmsContentTranslation,
    fetchCmsContentSpintaxBatchTranslations,
    hasCmsItem: (key: string) => texts.peek(textName(i18n.locale, key)) !== undefined,
    resetCmsSpintaxData,
    getCmsContent,
  }
})
