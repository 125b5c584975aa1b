import { loadInBackground } from '@/core/async'
import { afterFirstScreen } from '@/core/app/stores/root'
import { defineAsyncComponent } from 'vue'

/** The page footer, loaded when a page first draws it. On the first screen it lies below the edge. */
export default defineAsyncComponent(async () => {
  await afterFirstScreen()
  return loadInBackground(() => import('./TheFooterRouteComponent.vue'))
})
