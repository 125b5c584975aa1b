/*
 * Lets a test run a page's composable with a real router kept in memory, and answer the dialogs
 * that it opens. The composable runs inside a mounted component that renders nothing, so lifecycle
 * hooks work and leaving the page means unmounting it.
 */
import { useDialogsStore, type DialogAction } from '@/core/app/ui-state/dialogs'
import { RouteName } from '@/core/routing'
import { flushPromises, mount } from '@vue/test-utils'
import { vi } from 'vitest'
import { createMemoryHistory, createRouter, matchedRouteKey } from 'vue-router'

/** Runs a page's composable under its address, without drawing anything. */
export async function openPage<Page>(path: string, usePage: () => Page) {
  const component = { render: () => null }
  // An address that no other route matches counts as the withdrawals list.
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [
      { path: '/withdrawals/:name', name: RouteName.WITHDRAWALS_DETAILS, component },
      { path: '/deposits/:name', name: RouteName.DEPOSITS_DETAILS, component },
      { path: '/deposits', name: RouteName.DEPOSITS, component },
      { path: '/pin', name: RouteName.PIN_CODE_PROFILE, component },
      { path: '/:page(.*)*', name: RouteName.WITHDRAWALS, component },
    ],
  })
  const getName = () => router.currentRoute.value.name
  const getQuery = (name: string) => router.currentRoute.value.query[name]
  const getParam = (name: string) => router.currentRoute.value.params[name]
  Object.assign(router, { getName, getQuery, getParam })
  await router.push(path)
  // The spies come after the first push, so opening the page is not counted as a navigation.
  const navigations = [vi.spyOn(router, 'back'), vi.spyOn(router, 'replace'), vi.spyOn(router, 'push')]
  let page!: Page
  const setup = () => {
    page = usePage()
    return () => null
  }
  // There is no router view to provide the matched record, which vue-router's leave and update
  // guards look for in a component.
  const provide = { [matchedRouteKey as symbol]: { value: router.currentRoute.value.matched[0] } }
  const wrapper = mount({ setup }, { global: { plugins: [router], provide } })
  return {
    page,
    leave: () => wrapper.unmount(),
    countNavigations: () => navigations.reduce((count, { mock }) => count + mock.calls.length, 0),
  }
}

/** Waits for the question that has this text among its own, and answers it. */
export async function answerDialog(text: string, action: DialogAction): Promise<void> {
  const dialogs = useDialogsStore()
  // The dialog may open later, so this polls until there is one and fails when the wait times out.
  const { dialog } = await vi.waitUntil(() => dialogs.currentDialog)
  const texts = `${dialog.title} ${dialog.confirmMessage}`
  if (!texts.includes(text)) throw new Error(`Another dialog is open: ${texts}`)
  dialogs.callAction(dialog.id, action)
  await flushPromises()
}
