let openRoute: ((path: string) => void) | undefined

/**
 * Shows a page of the application. Until the router takes over, the path waits in the page's address, where the
 * router begins.
 */
export function showInApp(path: string): void {
  if (openRoute) openRoute(path)
  else location.hash = path
}

/** For the router, once it is ready: a page that it opens itself has its place in the history. */
export function provideRouteOpener(open: ((path: string) => void) | undefined): void {
  openRoute = open
}
