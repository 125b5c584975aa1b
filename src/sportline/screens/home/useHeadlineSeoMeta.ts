import { useAppRouter } from '@/core/app/stores/router'
import { useSeoMetaParameters } from '@/core/app/ui-state/page-meta'
import { buildSportEventSeoMeta, type HeadlineMatchesSportListElement } from '@/sportline/data'
import type { Ref } from 'vue'
import { useSportEventsMeta } from '../sportEventsMeta'

/** Adds the events of a block to the page's structured data, for as long as the block is shown. */
export function useHeadlineSeoMeta(sportElements: Readonly<Ref<readonly HeadlineMatchesSportListElement[]>>): void {
  const router = useAppRouter()
  const sportEvents = useSportEventsMeta(() =>
    sportElements.value.flatMap(({ sport, sportEvents }) =>
      sportEvents.map((element) => buildSportEventSeoMeta({ ...element, sport, router })),
    ),
  )
  useSeoMetaParameters({ sportEvents })
}
