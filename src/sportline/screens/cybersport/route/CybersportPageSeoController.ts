import type { AppRouter } from '@/core/app/stores/router'
import { DefaultPageSeoController } from '@/core/app/ui-state/page-meta'
import { Timer } from '@/core/async'
import { useSportlineCybersportStore, type RegionElement } from '@/sportline/data'
import { nextTick, watch } from 'vue'
import type { RouteLocationNormalized } from 'vue-router'
import { readFilterParameter } from '../../segment/openSegmentPage'

const patience = 5000

/** Rejects when the store has not selected the discipline in time. Without a name it waits for none to be selected. */
function waitForDiscipline(urlName: string | undefined): Promise<RegionElement | null> {
  const store = useSportlineCybersportStore()
  const isSelected = () => store.activeRegionElement?.region.navigationParameters.urlName.toLowerCase() === urlName
  if (isSelected()) return Promise.resolve(store.activeRegionElement)

  return new Promise((resolve, reject) => {
    const deadline = Timer.setTimeout(() => {
      stop()
      reject()
    }, patience)
    const stop = watch(
      isSelected,
      () => {
        Timer.clearTimeout(deadline)
        resolve(store.activeRegionElement)
      },
      { once: true },
    )
  })
}

/** The server knows a discipline's texts by its region id, which the address does not hold. */
export default class CybersportPageSeoController extends DefaultPageSeoController {
  override async getSeoConfig(
    _router: AppRouter,
    _from: RouteLocationNormalized,
    to: RouteLocationNormalized,
  ): Promise<RouteLocationNormalized> {
    const discipline = await waitForDiscipline(readFilterParameter(to.params['region']))
    await nextTick()
    return discipline ? { ...to, params: { ...to.params, id: discipline.region.id } } : to
  }
}
