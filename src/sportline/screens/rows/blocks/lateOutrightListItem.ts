import { loadChunkWithRetry } from '@/core/app/stores/root'
import { defineAsyncComponent } from 'vue'

/** Outrights stand below all events, so the first prices do not wait for their code. */
export const SportEventsOutrightListItem = /* @__PURE__ */ defineAsyncComponent(() =>
  loadChunkWithRetry(() => import('./SportEventsOutrightListItem.vue')),
)
