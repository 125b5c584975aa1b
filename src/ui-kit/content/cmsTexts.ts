import type { Ref } from 'vue'

/** The texts of the content system, which a subject above the kit keeps. */
export interface CmsTexts {
  /** In the customer's language; undefined until it has been loaded. */
  getCmsContent: (isSpintax: Ref<boolean>, key: Ref<string>) => Readonly<Ref<string | undefined>>
  hasCmsItem: (key: string) => boolean
  fetchCmsContentTranslation: (request: { key: string; silent?: boolean }) => Promise<unknown>
  /** One text that the server builds of many; a failure ends here. */
  fetchCmsContentSpintaxBatchTranslations: (request: {
    keys: string[]
    cmsParams: Record<string, unknown>
    silent: boolean
  }) => Promise<unknown>
  resetCmsSpintaxData: () => void
}

let findTexts = (): CmsTexts => {
  throw new Error('Nobody has provided the texts of the content system. Call provideCmsTexts while starting.')
}

/** The shell hands over the function that gives the store; it is called when the first text is drawn. */
export function provideCmsTexts(useTexts: () => CmsTexts): void {
  findTexts = useTexts
}

export const useCmsTexts = (): CmsTexts => findTexts()
