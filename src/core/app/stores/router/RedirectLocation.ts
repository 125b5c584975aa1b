import type { RouteLocationRaw } from 'vue-router'

let location: RouteLocationRaw | undefined

/** One pending redirect for the whole application, taken up when a registration has been completed. */
export const RedirectLocation = {
  setRedirectLocation(next?: RouteLocationRaw): void {
    location = next
  },
  getRedirectLocation: (): RouteLocationRaw | undefined => location,
}
