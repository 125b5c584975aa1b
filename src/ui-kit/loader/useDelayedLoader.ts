import { computed, shallowReadonly, shallowRef } from 'vue'
import { Timer } from '@/core/async'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import type { DelayedLoaderProps, VLoaderProps } from './VLoaderProps'

/** Short waits show nothing: the loader becomes visible only when the wait lasts. */
export function useDelayedLoader(props: Readonly<DelayedLoaderProps>) {
  const isVisible = shallowRef(false)
  // The store is asked only by loaders without a delay of their own.
  const delayTime = computed(() => props.delay || useSiteConfigStore().appVloaderDelayMs || 0)
  const loaderProps = computed<VLoaderProps>(() => {
    const { size, color, title, hint, margin } = props
    return { size, color, title, hint, margin }
  })
  let timer = 0

  return {
    delayTime,
    isVisible: shallowReadonly(isVisible),
    loaderProps,
    onAppear() {
      timer = Timer.setTimeout(() => (isVisible.value = true), delayTime.value)
    },
    onDisappear() {
      Timer.clearTimeout(timer)
    },
  }
}
