import { loadChunkWithRetry } from '@/core/app/stores/root'
import { defineAsyncComponent } from 'vue'

/** No page opens on it unasked, so the first prices do not wait for its code. */
export const SegmentFavoritesTab = /* @__PURE__ */ defineAsyncComponent(() =>
  loadChunkWithRetry(() => import('./SegmentFavoritesTab.vue')),
)
