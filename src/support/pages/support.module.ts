/*
 * Registers the store module named 'support', which adds no state, mutations or actions of its
 * own. Its two getters pass on answers worked out elsewhere: callbackEnabled asks
 * isCallbackOffered, which needs a login, the switch and a working call centre, and faqEnabled
 * reads the site configuration store.
 */
import {
  BaseModuleActions,
  BaseModuleGetters,
  BaseModuleMutations,
  BaseModuleState,
  createStoreModule,
  type ContextOf,
} from '@/core/app/stores/modules'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { isCallbackOffered } from './useSupportSettings'

class SupportState extends BaseModuleState {}

class SupportGetters extends BaseModuleGetters<SupportState> {
  get callbackEnabled(): boolean {
    return isCallbackOffered()
  }

  get faqEnabled(): boolean {
    return useSiteConfigStore().isOldFaqEnabled
  }
}

class SupportMutations extends BaseModuleMutations<SupportState> {}

class SupportActions extends BaseModuleActions<SupportState, SupportGetters, SupportMutations> {}

const supportModule = createStoreModule(
  { state: SupportState, getters: SupportGetters, mutations: SupportMutations, actions: SupportActions },
  'support',
)

export type SupportContext = ContextOf<typeof supportModule>

export function getSupportModule() {
  return supportModule
}
