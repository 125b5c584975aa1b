import { Timer } from '@/core/async'
import { onScopeDispose, readonly, shallowRef, watch } from 'vue'

export enum SidebarMenuDisplayState {
  HIDDEN = 'hidden',
  ENTERING = 'entering',
  VISIBLE = 'visible',
  LEAVING = 'leaving',
}
const { HIDDEN, ENTERING, VISIBLE, LEAVING } = SidebarMenuDisplayState

/** Longer than either movement takes. */
const longestMovement = 500

/**
 * Where the panel is on its way in or out:
 *
 *     HIDDEN ── shown ──▶ ENTERING ── arrived ──▶ VISIBLE ── hidden ──▶ LEAVING ── arrived ──▶ HIDDEN
 *
 * A movement is never turned round. What has been asked for meanwhile is done when it ends: a page that opens while the
 * menu still slides in would otherwise leave it open for good.
 */
export function useDisplayState(isHidden: () => boolean) {
  const displayState = shallowRef(isHidden() ? HIDDEN : VISIBLE)
  let timer = 0

  function move(movement: SidebarMenuDisplayState) {
    displayState.value = movement
    // A page in the background may never hear of the end of an animation.
    timer = Timer.setTimeout(handleAnimationEnd, longestMovement)
  }

  function handleAppears() {
    if (isHidden() && displayState.value === VISIBLE) move(LEAVING)
    if (!isHidden() && displayState.value === HIDDEN) move(ENTERING)
  }

  function handleAnimationEnd() {
    Timer.clearTimeout(timer)
    if (displayState.value === ENTERING) displayState.value = VISIBLE
    if (displayState.value === LEAVING) displayState.value = HIDDEN
    handleAppears()
  }

  watch(isHidden, handleAppears)
  onScopeDispose(() => Timer.clearTimeout(timer))

  return { displayState: readonly(displayState), handleAnimationEnd }
}
