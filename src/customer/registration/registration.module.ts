import { getAvailableForms, type GetAvailableFormsData } from '@/api'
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
import { useAuthStore } from '@/core/app/stores/session'

type RegistrationForms = NonNullable<GetAvailableFormsData['forms']>

class RegistrationState extends BaseModuleState {
  availableFormsReady = false
  registrationForms: RegistrationForms = []
  /** When the customer opened the registration page; null until then. */
  startTimeRegistration: number | null = null
}

class RegistrationMutations extends BaseModuleMutations<RegistrationState> {
  setStartTimeRegistration(time: number | null): void {
    this.state.startTimeRegistration = time
  }
}

class RegistrationActions extends BaseModuleActions<
  RegistrationState,
  BaseModuleGetters<RegistrationState>,
  RegistrationMutations
> {
  private fetching: Promise<void> | undefined

  /** Asks the server once, however many want the forms; after a failure the next caller asks again. */
  async fetchForms(): Promise<void> {
    if (this.state.availableFormsReady) return
    this.fetching ??= this.fetchAvailableForms().finally(() => (this.fetching = undefined))
    await this.fetching
  }

  async fetchAvailableForms(): Promise<void> {
    // A customer has no use for them, and after a logout they are asked for.
    if (useAuthStore().isLoggedIn) return
    const { forms } = await getAvailableForms(getApiClient(), (data) => data.queries.registration.getAvailableForms, {})
    const registrationForms = [...(forms ?? [])].sort((one, other) => (one.priority ?? 0) - (other.priority ?? 0))
    this.mutations.update({ registrationForms, availableFormsReady: true })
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

export function getRegistrationModule() {
  return registrationModule
}

export function useRegistrationModule(): RegistrationModuleContext {
  return useStoreModule(getRegistrationModule)
}
