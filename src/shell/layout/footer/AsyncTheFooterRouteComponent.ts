import { defineAsyncComponent } from 'vue'

/** The page footer, loaded when a page first draws it. */
export default defineAsyncComponent(() => import('./TheFooterRouteComponent.vue'))
