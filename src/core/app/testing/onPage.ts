import { mount } from '@vue/test-utils'
import { routerKey } from 'vue-router'

/** Runs a composable as a page would; `page.unmount()` leaves that page, and so does the end of the test. */
export function onPage<Used>(use: () => Used, router?: object) {
  let used!: Used
  const setup = () => {
    used = use()
    return () => null
  }
  const page = mount({ setup }, { global: { provide: { [routerKey]: router } } })
  return { page, used }
}
