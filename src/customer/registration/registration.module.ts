import { getAvailableForms, type GetAvailableFormsData } from '@/api'
import { getApiClient, GqlApiServiceError } from '@/api/client'
import {
  BaseModuleActions,
  BaseModuleGetters,
  BaseModuleMutations,
  BaseModuleState,
  createStoreModule,
  useStoreModule,
  type ContextOf,
} from '@/core/app/stores/modules'
import { useAuthStore } from '@/core/app/stores/session'

class RegistrationState extends BaseModuleState {
  /** As the server gave them; the page chooses among them. */
  availableForms: GetAvailableFormsData | null = null
  /** When the customer opened the registration page; null until then. */
  startTimeRegistration: number | null = null
}

class RegistrationMutations extends BaseModuleMutations<RegistrationState> {
  setStartTimeRegistration(time: number | null): void {
    this.state.startTimeRegistration = time
  }

  forgetForms(): void {
    this.state.availableForms = null
  }
}

/** Every guest's first screen loads this. What is done with the forms comes with the page: see the folder process/. */
class RegistrationActions extends BaseModuleActions<
  RegistrationState,
  BaseModuleGetters<RegistrationState>,
  RegistrationMutations
> {
  /** The client joins equal requests, so callers share one. Without any form the next caller asks again. */
  async fetchForms(silent = false): Promise<void> {
    // A customer has no use for them, and after a logout they are asked for.
    if (this.state.availableForms?.forms?.length || useAuthStore().isLoggedIn) return
    try {
      const availableForms = await getAvailableForms(
        getApiClient(),
        (data) => data.queries.registration.getAvailableForms,
        {},
        { silent },
      )
      this.mutations.update({ availableForms })
    } catch (error) {
      // A guest can use everything else without the forms, so only the registration page tells of a refusal.
      if (error instanceof GqlApiServiceError) error.silent = true
      throw error
    }
  }
}

const registrationModule = createStoreModule(
  {
    state: RegistrationState,
    getters: BaseModuleGetters<RegistrationState>,
    mutations: RegistrationMutations,
    actions: RegistrationActions,
  },
  'registration',
)

export type RegistrationModuleContext = ContextOf<typeof registrationModule>

export function useRegistrationModule(): RegistrationModuleContext {
  return useStoreModule(() => registrationModule)
}
