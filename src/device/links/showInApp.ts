type RouteOpener = (path: string, replace: boolean) => void

let openRoute: RouteOpener | undefined

/**
 * Shows a page of the application. Until the router takes over, the path waits in the page's URL, where the
 * router begins.
 */
export function showInApp(path: string, { replace = false } = {}): void {
  if (openRoute) openRoute(path, replace)
  else location.hash = path
}

/** For the router, once it is ready: a page that it opens itself has its place in the history. */
export function provideRouteOpener(open: RouteOpener | undefined): void {
  openRoute = open
}
