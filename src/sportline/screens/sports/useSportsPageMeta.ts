/*
 * Registers the meta parameters of the sports page as one computed value that follows the selected
 * tab. The zero margin tab gives its events and a fixed family; the other tabs give the sport's
 * own data and no events.
 */
import { useAppRouter } from '@/core/app/stores/router'
import { useSeoMetaParameters, type MetaParameters } from '@/core/app/ui-state/page-meta'
import { buildSportEventsSeoMetaList, CustomFilter, useSportlineSportsStore } from '@/sportline/data'
import { computed } from 'vue'
import { useSportEventsMeta } from '../sportEventsMeta'

/** What the templates of the page's title and structured data may name. */
export function useSportsPageMeta(): void {
  const router = useAppRouter()
  const store = useSportlineSportsStore()

  // Events that have an empty name are left out of the list.
  const sportEvents = useSportEventsMeta(() =>
    store.zeroMarginEventsList
      .flatMap((element) => buildSportEventsSeoMetaList(element, { router }))
      .filter(({ name }) => name),
  )

  useSeoMetaParameters(
    computed((): MetaParameters => {
      if (store.isZeroMarginEventsTabSelected) {
        return { sportFamily: CustomFilter.ZeroMargin.toLowerCase(), sportEvents }
      }
      // With no family selected the sport is not looked up, and all three parameters are
      // undefined.
      const sport = store.selectedSportFamily ? store.activeListFilterSportElement?.sport : undefined
      return {
        sport: sport?.name,
        sportFamily: sport?.navigationParameters.urlName,
        sportEmoji: sport?.representation.emoji,
      }
    }),
  )
}
