import { useAppRouter } from '@/core/app/stores/router'
import { joinMetaLists, useSeoMetaParameters, type MetaParameters } from '@/core/app/ui-state/page-meta'
import { buildSportEventsSeoMetaList, CustomFilter, useSportlineSportsStore } from '@/sportline/data'
import { computed } from 'vue'

/** What the templates of the page's title and structured data may name. */
export function useSportsPageMeta(): void {
  const router = useAppRouter()
  const store = useSportlineSportsStore()

  const zeroMarginEvents = computed(() =>
    store.zeroMarginEventsList
      .flatMap((element) => buildSportEventsSeoMetaList(element, { router }))
      .filter(({ name }) => name),
  )

  useSeoMetaParameters(
    computed((): MetaParameters => {
      if (store.isZeroMarginEventsTabSelected) {
        return {
          sportFamily: CustomFilter.ZeroMargin.toLowerCase(),
          sportEvents: {
            // A getter: the dates are formatted only when a template asks for them.
            get value() {
              return zeroMarginEvents.value
            },
            merge: joinMetaLists,
          },
        }
      }
      const sport = store.selectedSportFamily ? store.activeListFilterSportElement?.sport : undefined
      return {
        sport: sport?.name,
        sportFamily: sport?.navigationParameters.urlName,
        sportEmoji: sport?.representation.emoji,
      }
    }),
  )
}
