import { loadInBackground } from '@/core/async'
import { afterFirstScreen } from '@/core/app/stores/root'
import { defineAsyncComponent, type Component } from 'vue'

const late = (load: () => Promise<{ default: Component }>) =>
  defineAsyncComponent(async () => {
    await afterFirstScreen()
    return loadInBackground(load)
  })

/** The ways to show a group. Their code and pictures take nothing from the first screen. */
export const StaticBanner = late(() => import('./StaticBanner.vue'))
export const SwiperBanner = late(() => import('./SwiperBanner.vue'))
export const FadeCarouselBanner = late(() => import('./FadeCarouselBanner.vue'))
