/*
 * Mounts a piece of a page for a test with a real router in memory, the usual providers and a
 * `KeepAlive` around it. The stubs are in place before the mounting, since set-up may already use
 * them. The caller gets the handles to hide the page, to read its texts and to see which
 * components were drawn again.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { useI18nStore } from '@/core/app/i18n'
import { noop } from '@/core/async'
import { useEventsBus } from '@/core/bus'
import { RouteName } from '@/core/routing'
import { mount } from '@vue/test-utils'
import { vi } from 'vitest'
import { defineComponent, h, KeepAlive, shallowRef, type VNodeChild } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { provideMarketColumn } from '../rows/columns/marketColumn'
import { provideSportEventsSettings } from '../rows/listProviders'

/**
 * Draws something on a kept-alive line page that `isShown` hides and shows. A text is its key with its parameters.
 * `setUp` runs in the page's set-up, behind the usual providers; `isBare` leaves those out.
 */
export function mountOnPage(draw: () => VNodeChild, { setUp = () => {}, isBare = false } = {}) {
  useEventsBus().initialize()
  // This promise never settles, so the root settings stay pending throughout the test.
  stubOperations({ getRootSettings: () => new Promise(noop) })
  // `DUV2_TOTAL` with `{ count: 3, unit: '' }` reads `TOTAL:3`: the prefix goes, and empty
  // parameters are dropped.
  vi.spyOn(useI18nStore(), 'getTranslationFunction').mockReturnValue((key, parameters = {}) =>
    [key.replace(/^DUV2_/, ''), ...Object.values(parameters).filter((value) => value !== '')].join(':'),
  )

  const component = { render: () => null }
  const eventPath = '/bets/:sportFamily/:regionUrlName/:leagueUrlName/:id-:urlName'
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [
      { path: '/:any*', component },
      { path: eventPath, name: RouteName.SPORT_EVENT_DETAILS, component },
    ],
  })

  const Page = defineComponent(() => {
    if (!isBare) {
      provideSportEventsSettings()
      provideMarketColumn({ marketsColumns: [], marketsTypes: [] })
    }
    setUp()
    return () => h('main', [draw()])
  })
  const isShown = shallowRef(true)
  /** The names of the components that were drawn again. */
  const redrawn: string[] = []
  const countRedraws = {
    // Vue calls this hook after a redraw but not after the first drawing, so mounting alone adds
    // no names.
    updated(this: { $options: { __name?: string } }) {
      redrawn.push(this.$options.__name ?? '')
    },
  }

  // Taking the page out of the slot deactivates it and keeps its state. Setting the stub to false
  // leaves the real `Transition` in place of the one that the test utilities put in by default.
  const page = mount(() => h(KeepAlive, () => (isShown.value ? h(Page) : null)), {
    attachTo: document.body,
    global: { plugins: [router], mixins: [countRedraws], stubs: { transition: false } },
  })
  const texts = (selector: string) => page.findAll(selector).map((element) => element.text().replace(/\s+/g, ' '))

  return { page, router, isShown, redrawn, texts }
}
