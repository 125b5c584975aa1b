/*
 * Defines the store module that holds whether the slip is hidden and how many bets are pending.
 * The number of chosen runners is not kept here but read from the selected entries store, so the
 * two cannot drift apart. Opening runs from the action through the mutation to the state.
 */
import {
  BaseModuleActions,
  BaseModuleGetters,
  BaseModuleMutations,
  BaseModuleState,
  createStoreModule,
  useStoreModule,
  type ContextOf,
} from '@/core/app/stores/modules'
import { useSlipSelectedEntriesStore } from './selectedEntries.store'

class SlipState extends BaseModuleState {
  isHidden = true
  /** The customer's bets that are not settled yet. */
  pendingBetsCount = 0
}

class SlipGetters extends BaseModuleGetters<SlipState> {
  get slipEventsCount(): number {
    return useSlipSelectedEntriesStore().selectedEntriesIds.length
  }
}

class SlipMutations extends BaseModuleMutations<SlipState> {
  setSlipVisibility(isVisible: boolean): void {
    // The argument says visible while the state says hidden, hence the negation: true stores
    // false.
    this.state.isHidden = !isVisible
  }
}

class SlipActions extends BaseModuleActions<SlipState, SlipGetters, SlipMutations> {
  openSlipContextRelatively(): void {
    this.mutations.setSlipVisibility(true)
  }
}

const slipModule = createStoreModule(
  { state: SlipState, getters: SlipGetters, mutations: SlipMutations, actions: SlipActions },
  'slip',
)

export type SlipContext = ContextOf<typeof slipModule>

export function getSlipModule() {
  return slipModule
}

export function useSlipModule(): SlipContext {
  return useStoreModule(getSlipModule)
}
