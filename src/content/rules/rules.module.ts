/*
 * Holds the tree of rules that the prefetch, the late load and the list of rules read. `syncState`
 * and a direct call of `getRulesNavigation` take the same path: the answer is turned into a tree
 * and stored together with the mark that it came. If the request rejects, neither changes, so a
 * former tree stays in use.
 */
import { getRules } from '@/api'
import { getApiClient } from '@/api/client'
import {
  BaseModuleActions,
  BaseModuleGetters,
  BaseModuleMutations,
  BaseModuleState,
  createStoreModule,
  useStoreModule,
  type ContextOf,
} from '@/core/app/stores/modules'
import { toRulesTree, type RuleCategory } from './rulesTree'

class RulesState extends BaseModuleState {
  navigation: readonly RuleCategory[] = []
  /** Tells a tree that has not come from one that the server has left empty. */
  isNavigationAnswered = false
}

class RulesGetters extends BaseModuleGetters<RulesState> {
  get getNavigation(): readonly RuleCategory[] {
    return this.state.navigation
  }

  get hasRulesNavigation(): boolean {
    return this.state.navigation.length > 0
  }
}

class RulesMutations extends BaseModuleMutations<RulesState> {
  setRulesNavigation(list: readonly RuleCategory[] = []): void {
    // A copy, so the state does not share its outer array with the caller; the categories in it
    // are still the same objects.
    this.state.navigation = [...list]
    // Set for an empty list too. `useLateRulesTree` goes by this mark, and would otherwise load an
    // empty tree again with each opening of the page.
    this.state.isNavigationAnswered = true
  }
}

class RulesActions extends BaseModuleActions<RulesState, RulesGetters, RulesMutations> {
  override async syncState(silent = false): Promise<void> {
    await this.getRulesNavigation(silent)
  }

  async getRulesNavigation(silent = false): Promise<void> {
    const answer = await getRules(getApiClient(), (data) => data.queries.rules.getRules, {}, { silent })
    this.mutations.setRulesNavigation(toRulesTree(answer))
  }
}

const rulesModule = createStoreModule(
  { state: RulesState, getters: RulesGetters, mutations: RulesMutations, actions: RulesActions },
  'rules',
)

export type RulesContext = ContextOf<typeof rulesModule>

/** The tree of the betting rules. Their texts are in the CMS store. */
export function useRulesModule(): RulesContext {
  return useStoreModule(() => rulesModule)
}
