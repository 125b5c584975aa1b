/** The window of the first frame of that name, once the frame stands in the page. */
export function getIframeWindow(name: string): Window | null {
  const frames = [...document.querySelectorAll('iframe')]
  return frames.find((frame) => frame.getAttribute('name') === name)?.contentWindow ?? null
}
