import { defineAsyncComponent } from 'vue'

/** For screens that show a frame only at times: its code comes with the first one. */
export const VIframe = /*#__PURE__*/ defineAsyncComponent(() => import('@/ui-kit/media/VIframe.vue'))

/** The window of the first frame of that name, once the frame stands in the page. */
export function getIframeWindow(name: string): Window | null {
  const frames = [...document.querySelectorAll('iframe')]
  return frames.find((frame) => frame.getAttribute('name') === name)?.contentWindow ?? null
}
