/** A picture that fails keeps its place and its text for screen readers, without the browser's mark for it. */
export function hideFailedPictures(): void {
  // Neither event bubbles.
  document.addEventListener('error', show(false), true)
  document.addEventListener('load', show(true), true)
}

const show =
  (isVisible: boolean) =>
  ({ target }: Event) => {
    if (target instanceof HTMLImageElement) target.style.opacity = isVisible ? '' : '0'
  }
