/**
 * A picture that fails keeps its place and its text for screen readers, without the browser's mark for it. It is asked
 * for again when the connection is back.
 */
export function hideFailedPictures(): void {
  // Neither event bubbles.
  document.addEventListener('error', show(false), true)
  document.addEventListener('load', show(true), true)
  window.addEventListener('online', retryHidden)
}

function retryHidden(): void {
  for (const image of document.querySelectorAll('img'))
    if (image.style.opacity === '0') image.setAttribute('src', image.src)
}

const show =
  (isVisible: boolean) =>
  ({ target }: Event) => {
    if (target instanceof HTMLImageElement) target.style.opacity = isVisible ? '' : '0'
  }
