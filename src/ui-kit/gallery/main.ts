// A page for developers: every control with its kinds, sizes and states. The product's build leaves it out.
// Whatever file ends in .story.vue appears here; `node tools/shot.mjs /gallery.html?story=NAME out.png` takes its picture.
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import { createRouter, createWebHashHistory } from 'vue-router'
import { useI18nStore } from '@/core/app/i18n'
import { useRootStore } from '@/core/app/stores/root'
import { loadIcons } from '../icons'
import '../theme/global.css'
import TheGallery from './TheGallery.vue'

const app = createApp(TheGallery).use(createPinia())
app.config.globalProperties.$t = useI18nStore().getTranslationFunction()
app
  // Stories may hold router links; all of them stay on this page.
  .use(createRouter({ history: createWebHashHistory(), routes: [{ path: '/:any*', component: TheGallery }] }))
  .mount('#app')
// The icons wait for it.
useRootStore().setAppMainContentLoaded()
await Promise.all([loadIcons(), useI18nStore().loadPrimaryKeys(true)])
document.documentElement.dataset['ready'] = ''
