import { useI18n } from '@/core/app/i18n'
import { useAppRouter, useRouterStore, type AppRouter } from '@/core/app/stores/router'
import { storeToRefs } from 'pinia'
import { computed } from 'vue'
import { getMetaScripts, getMetaTags, getMetaTitle, type PageHeadSources } from './pageHead'
import { readRouteMeta } from './routeMeta'
import { useSeoMetaStorageStore } from './seoMetaStorage.store'

/** Title, tags and scripts of the current page. Outside a component's set-up the router must be given. */
export function useSeoMeta({ router = useAppRouter() }: { router?: Pick<AppRouter, 'currentRoute'> } = {}) {
  const { $t } = useI18n()
  const routerStore = useRouterStore()
  const { metaParameters, spintaxMetaData, spintaxMetaInfo } = storeToRefs(useSeoMetaStorageStore())

  // Read once for each page: its warnings need not come again with every change of a parameter.
  const route = computed(() => {
    const name = router.currentRoute.value.name
    return readRouteMeta(routerStore.seoConfigs.get(String(name))?.metaInfo)
  })
  const sources = computed<PageHeadSources>(() => ({
    route: route.value,
    spintax: spintaxMetaInfo.value,
    parameters: metaParameters.value,
  }))

  return {
    metaTitle: computed(() => getMetaTitle(sources.value) || $t('DUV2_SEO_DEFAULT_TITLE')),
    metaTags: computed(() => getMetaTags(sources.value)),
    metaScripts: computed(() => getMetaScripts(sources.value)),
    metaParameters,
    spintaxMetaData,
    spintaxMetaInfo,
  }
}
