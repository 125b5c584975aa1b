/*
 * Lets profile composables run in a test against the back end that the bonuses helper provides.
 * Before each test, analytics calls are silenced and a translation gives back its own key, so
 * assertions can name keys. A test opens a page, acts on what it returns, and awaits settle before
 * it looks at the result.
 */
import { useBonusesInTests } from '@/bonuses/testing/bonusesForTests'
import { useI18nStore } from '@/core/app/i18n'
import { RouteName } from '@/core/routing'
import { useAnalytics } from '@/device/services/analytics'
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, vi } from 'vitest'
import { defineComponent } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'

/** The profile's pages without their drawing, against a back end of the test's own. Call it once in a test file. */
export function useProfileInTests() {
  const server = useBonusesInTests()
  beforeEach(() => {
    vi.spyOn(useAnalytics(), 'push').mockReturnValue()
    vi.spyOn(useAnalytics(), 'loginSuccess').mockReturnValue()
    vi.spyOn(useI18nStore(), 'getTranslationFunction').mockReturnValue((key: string) => key)
  })

  async function settle() {
    // The second wait is for requests that the page may start once the first answers have reached
    // it.
    await server.settle()
    await flushPromises()
    await server.settle()
  }

  /** Runs a composable as a page would. */
  function openPage<Page>(usePage: () => Page) {
    const nothing = { render: () => null }
    const router = createRouter({
      history: createMemoryHistory(),
      routes: [
        { path: '/', component: nothing },
        { path: '/pin', name: RouteName.PIN_CODE_PROFILE, component: nothing },
      ],
    })
    // Mounting runs setup synchronously, so this is assigned before openPage returns it.
    let page!: Page
    const component = defineComponent(() => {
      page = usePage()
      return nothing.render
    })
    const wrapper = mount(component, { global: { plugins: [router] } })
    return { page, router, routeName: () => router.currentRoute.value.name, leave: () => wrapper.unmount() }
  }

  return { server, settle, openPage }
}
