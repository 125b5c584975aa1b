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
import { AppUnexpectedError } from '@/core/errors'

type RegistrationForms = NonNullable<GetAvailableFormsData['forms']>

class RegistrationState extends BaseModuleState {
  availableFormsReady = false
  /** In the order of their priority: the first is the one that is offered. */
  registrationForms: RegistrationForms = []
  /** Of the promotion that the server offers to everybody. */
  freeBetBcode: string | null = null
  regBannerUrl = ''
  /** When the customer opened the registration page; null until then. */
  startTimeRegistration: number | null = null
}

class RegistrationMutations extends BaseModuleMutations<RegistrationState> {
  setStartTimeRegistration(time: number | null): void {
    this.state.startTimeRegistration = time
  }
}

/** A guest can use everything else without the forms, so only the registration page tells of this. */
const noForms = (message: string) => new AppUnexpectedError({ message, silent: true })

/** Every guest's first screen loads this. What is done with the forms comes with the page: see the folder process/. */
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
    const { forms, freeBetBcode, regBannerUrl } = await getAvailableForms(
      getApiClient(),
      (data) => data.queries.registration.getAvailableForms,
      {},
    ).catch((error: unknown) => {
      throw error instanceof GqlApiServiceError ? noForms(error.message) : error
    })
    const registrationForms = (forms ?? [])
      .filter(({ uiFormSchema }) => uiFormSchema.fields.length > 0)
      .sort((one, other) => (one.priority ?? 0) - (other.priority ?? 0))
    if (registrationForms.length === 0) throw noForms('Available registration form is not found')
    this.mutations.update({
      registrationForms,
      freeBetBcode,
      regBannerUrl: regBannerUrl ?? '',
      availableFormsReady: true,
    })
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
