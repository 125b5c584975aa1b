import { afterFirstScreen } from '@/core/app/stores/root'
import { defineAsyncComponent } from 'vue'

/** For banners further down a page: its first screen does not wait for their code. */
export const AsyncMainBannerSectionRouteComponent = /* @__PURE__ */ defineAsyncComponent(async () => {
  await afterFirstScreen()
  return import('./route/MainBannerSectionRouteComponent.vue')
})
