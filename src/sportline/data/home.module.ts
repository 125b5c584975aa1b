/*
 * Defines a store module whose getters read a live and a pre-match total from one held selection,
 * and exports access to the module and to its context.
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

/** The selection of events for the home page, as two lists. */
interface SplitSportEvents {
  liveTotal?: number
  prematchTotal?: number
}

class HomeState extends BaseModuleState {
  rawSplitSportEventsResponse: SplitSportEvents | null = null
}

class HomeGetters extends BaseModuleGetters<HomeState> {
  /**
   * Zero stands for a selection that is not held as well as for one without a total, so a reader
   * cannot tell them apart.
   */
  get totalLiveCount(): number {
    return this.state.rawSplitSportEventsResponse?.liveTotal ?? 0
  }

  get totalPrematchCount(): number {
    return this.state.rawSplitSportEventsResponse?.prematchTotal ?? 0
  }
}

const homeModule = createStoreModule(
  {
    state: HomeState,
    getters: HomeGetters,
    mutations: BaseModuleMutations<HomeState>,
    actions: BaseModuleActions<HomeState, HomeGetters>,
  },
  'home',
)

export type HomeContext = ContextOf<typeof homeModule>

export function getHomeModule() {
  return homeModule
}

export function useHomeModule(): HomeContext {
  return useStoreModule(getHomeModule)
}
