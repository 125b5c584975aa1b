import { joinMetaLists, type MetaParameter } from '@/core/app/ui-state/page-meta'
import type { SportEventSeoMeta } from '@/sportline/data'
import { computed } from 'vue'

/** The page meta parameter `sportEvents`. The dates of a whole list are formatted only when a template asks for it. */
export function useSportEventsMeta(build: () => readonly SportEventSeoMeta[]): MetaParameter {
  const list = computed(build)
  return {
    get value() {
      return list.value
    },
    merge: joinMetaLists,
  }
}
