import { defineAsyncComponent } from 'vue'

/** For screens that show a frame only at times: its code comes with the first one. */
export const VIframe = /*#__PURE__*/ defineAsyncComponent(() => import('./VIframe.vue'))
