import { defineAsyncComponent } from 'vue'

export const AsyncMainBannerSectionRouteComponent = /* @__PURE__ */ defineAsyncComponent(
  () => import('./route/MainBannerSectionRouteComponent.vue'),
)
