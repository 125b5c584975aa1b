import { getSpintaxMetaData } from '@/api'
import { getApiClient } from '@/api/client'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { defineStore } from 'pinia'
import { computed, shallowRef, toValue, type MaybeRefOrGetter } from 'vue'
import type { RouteLocationNormalized } from 'vue-router'
import { mergeMetaParameters, type MetaParameters } from './metaParameters'
import { isSpintaxMetaData, toSpintaxMetaInfo, type SpintaxMetaData } from './spintaxMeta'

export type LiveMetaParameters = MaybeRefOrGetter<MetaParameters | null | undefined>
export type MetaRoute = Pick<RouteLocationNormalized, 'name' | 'params'>

const toRouteParams = (params: MetaRoute['params']) =>
  Object.entries(params).map(([name, value]) => ({
    key: `:${name.toLowerCase()}`,
    value: Array.isArray(value) ? value.join('&') : (value ?? ''),
  }))

/** What the pages on screen and the server's content system have to say in the head of the page. */
export const useSeoMetaStorageStore = defineStore('seo-meta-storage', () => {
  /** Of the last navigation; a failed request leaves that of the page before. */
  const spintaxMetaData = shallowRef<SpintaxMetaData | null>(null)
  const spintaxMetaInfo = computed(() => (spintaxMetaData.value ? toSpintaxMetaInfo(spintaxMetaData.value) : undefined))

  /** By the component's `uid`, which grows with each one created. */
  const owners = shallowRef<ReadonlyMap<number, LiveMetaParameters>>(new Map())
  const metaParameters = computed(() => {
    const inOrder = [...owners.value].sort(([one], [other]) => one - other)
    return mergeMetaParameters(inOrder.map(([, parameters]) => toValue(parameters) ?? {}))
  })

  /** Without parameters the owner has nothing more to say. */
  function setMetaParameter(ownerId: number, parameters?: LiveMetaParameters) {
    if (owners.value.get(ownerId) === parameters) return
    const next = new Map(owners.value)
    if (parameters) next.set(ownerId, parameters)
    else next.delete(ownerId)
    owners.value = next
  }

  async function updateSpintaxMetaData({ name, params }: MetaRoute) {
    if (!name || !useSiteConfigStore().isMetaBetCmsSpintaxEnabled) {
      spintaxMetaData.value = null
      return
    }
    const { metadata } = await getSpintaxMetaData(
      getApiClient(),
      (data) => data.queries.system.cms.getSpintaxMetadata,
      { options: { routeName: String(name), routeParams: toRouteParams(params) } },
      { silent: true },
    )
    spintaxMetaData.value = isSpintaxMetaData(metadata) ? metadata : null
  }

  return { spintaxMetaData, spintaxMetaInfo, metaParameters, setMetaParameter, updateSpintaxMetaData }
})
