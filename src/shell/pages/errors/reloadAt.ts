/** Starts the application anew at one of its pages, which takes the place of the present one in the history. */
export function reloadAt(path: string): void {
  window.history.replaceState(window.history.state, '', `#${path}`)
  window.location.reload()
}
