export {
  DomUtils,
  getClientDimensions,
  getViewportDimensions,
  isCookiesDisabled,
  nextFrame,
  openWindow,
  setUrlHash,
  waitBrowserRedraw,
} from './browser'
export {
  createDirectionDirective,
  type DirectionDirectiveOptions,
  type DirectionValue,
} from './createDirectionDirective'
export { dataTestDirective, setDataTestAttributes, useDataTestUnit, type DataTestValue } from './dataTest'
export { FileUtils } from './FileUtils'
export { getScrollBehavior } from './getScrollBehavior'
export { hasSlot } from './hasSlot'
export { actionNotProvided, injectAction, injectDefaultAction } from './injection'
export { LifecycleHook, onLifecycle, useDeactivatedFlag, useIsStanding, useWhileShown } from './lifecycle'
export { MediaHelper, MediaPermission } from './MediaHelper'
export { useInterval, useTimeout } from './timers'
export { useAwaitCondition } from './useAwaitCondition'
