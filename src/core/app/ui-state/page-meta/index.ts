export { DefaultPageSeoController } from './DefaultPageSeoController'
export {
  joinMetaLists,
  type MetaParameter,
  type MetaParameters,
  type MetaRecord,
  type MetaValue,
} from './metaParameters'
export type { MetaScript, MetaTag } from './pageHead'
export { useSeoMetaStorageStore } from './seoMetaStorage.store'
export { usePageHead, type PageHead } from './usePageHead'
export { useSeoMeta } from './useSeoMeta'
export { useSeoMetaParameters } from './useSeoMetaParameters'
