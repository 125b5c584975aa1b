import { loadInBackground } from '@/core/async'
import { afterFirstScreen, loadChunkWithRetry } from '@/core/app/stores/root'
import { shallowRef, type Component } from 'vue'

/**
 * A part of the frame that nobody sees on the first screen. It comes once that stands, so that it is there also when
 * the connection is lost later; `load` brings it sooner.
 */
export function useLateComponent(loader: () => Promise<{ default: Component }>) {
  const component = shallowRef<Component>()

  async function load(): Promise<void> {
    component.value ??= await loadChunkWithRetry(loader)
  }
  async function prepare() {
    await afterFirstScreen()
    const { default: loaded } = await loadInBackground(loader)
    component.value ??= loaded
  }
  void prepare()

  return { component, load }
}
