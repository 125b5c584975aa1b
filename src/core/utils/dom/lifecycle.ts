import {
  onActivated,
  onBeforeMount,
  onBeforeUnmount,
  onBeforeUpdate,
  onDeactivated,
  onMounted,
  onUnmounted,
  onUpdated,
  shallowReadonly,
  shallowRef,
  type Ref,
} from 'vue'

export enum LifecycleHook {
  beforeCreate = 'beforeCreate',
  created = 'created',
  beforeUnmount = 'beforeUnmount',
  unmounted = 'unmounted',
  beforeMount = 'beforeMount',
  mounted = 'mounted',
  beforeUpdate = 'beforeUpdate',
  updated = 'updated',
  activated = 'activated',
  deactivated = 'deactivated',
}

/** The set-up of a component is the moment of its creation. */
const atOnce = (run: () => unknown) => run()

const register: Record<LifecycleHook, (run: () => unknown) => unknown> = {
  [LifecycleHook.beforeCreate]: atOnce,
  [LifecycleHook.created]: atOnce,
  [LifecycleHook.beforeUnmount]: onBeforeUnmount,
  [LifecycleHook.unmounted]: onUnmounted,
  [LifecycleHook.beforeMount]: onBeforeMount,
  [LifecycleHook.mounted]: onMounted,
  [LifecycleHook.beforeUpdate]: onBeforeUpdate,
  [LifecycleHook.updated]: onUpdated,
  [LifecycleHook.activated]: onActivated,
  [LifecycleHook.deactivated]: onDeactivated,
}

/**
 * Runs the handler at each of the moments. A page that is kept alive is shown at `mounted` and `activated` and hidden
 * at `beforeUnmount` and `deactivated`; its first showing is both `mounted` and `activated`.
 */
export function onLifecycle(hooks: readonly LifecycleHook[], handler: (hook: LifecycleHook) => unknown): void {
  for (const hook of hooks) register[hook](() => handler(hook))
}

/** True while a page that is kept alive is hidden. */
export function useDeactivatedFlag(): Readonly<Ref<boolean>> {
  const isDeactivated = shallowRef(false)
  onActivated(() => (isDeactivated.value = false))
  onDeactivated(() => (isDeactivated.value = true))
  return shallowReadonly(isDeactivated)
}

/**
 * Runs `show` once whenever the component comes on the screen and `hide` once whenever it leaves, whether or not its
 * page is kept alive.
 */
export function useWhileShown(show: () => void, hide: () => void): void {
  let isShown = false
  function turn(to: boolean, tell: () => void) {
    if (isShown === to) return
    isShown = to
    tell()
  }
  onLifecycle([LifecycleHook.mounted, LifecycleHook.activated], () => turn(true, show))
  onLifecycle([LifecycleHook.beforeUnmount, LifecycleHook.deactivated], () => turn(false, hide))
}

/**
 * A page acts only while it stands: after a request, a dialog or a timer, ask before navigating or opening anything.
 * False once the component has gone, and while its page is kept alive out of sight.
 *
 *     const isStanding = useIsStanding()
 *     await save()
 *     if (isStanding()) router.back()
 */
export function useIsStanding(): () => boolean {
  let isStanding = true
  onActivated(() => (isStanding = true))
  onLifecycle([LifecycleHook.beforeUnmount, LifecycleHook.deactivated], () => (isStanding = false))
  return () => isStanding
}
