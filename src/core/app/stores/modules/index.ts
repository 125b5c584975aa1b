export { BaseModuleActions, BaseModuleGetters, BaseModuleMutations, BaseModuleState } from './baseModule'
export { Inject } from './inject'
export { useModuleTimersStore } from './moduleTimers.store'
export { getRootStore, resetRootStore, type RootStore } from './rootStore'
export {
  createStoreModule,
  useStoreModule,
  type ContextOf,
  type ModuleContext,
  type NamedStoreModule,
} from './storeModule'
export { useSyncState, type SyncStateOptions } from './useSyncState'
