/*
 * Holds the form of missing registration entries and runs its two requests. A fetch stores the
 * server's schema, its id and the UI fields, from which a getter builds the form; a save sends the
 * values back with that id, reloads the customer and redirects. Both requests remember who the
 * customer was when they started and drop an answer that arrives for somebody else. Refusals that
 * concern a field are thrown to the form, other failures end in the state, the analytics and the
 * log.
 */
import {
  FormFieldName,
  getIncompleteRegistrationFields,
  InvalidPhoneErrorCode,
  updateIncompleteRegistrationFields,
} from '@/api'
import { getApiClient, GqlApiServiceError } from '@/api/client'
import { sleep } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { convertToBaseError } from '@/core/errors'
import { logger } from '@/core/logging'
import { RouteName } from '@/core/routing'
import {
  FormFieldsError,
  getCustomErrorsFromFields,
  toKeyValueList,
  updateFieldErrorByFormError,
  type ServerUiFormSchema,
} from '@/core/utils/form'
import { useI18n } from '@/core/app/i18n'
import {
  BaseModuleActions,
  BaseModuleGetters,
  BaseModuleMutations,
  BaseModuleState,
  createStoreModule,
  Inject,
  useStoreModule,
  type ContextOf,
  type RootStore,
} from '@/core/app/stores/modules'
import { RedirectLocation } from '@/core/app/stores/router'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useAnalytics } from '@/device/services/analytics'
import type { FormValues } from '@/forms/engine/schema'
import { RegistrationErrorCode } from '../../RegistrationErrorCode'
import { useCountryStore } from '../../state/country.store'
import { useCustomerMemory, useSessionEnd } from '../../state/sessionEnd'
import { useUserStore } from '../../user/user.store'
import { getPinCodeModule, type PinCodeContext } from '../pinCode.module'
import { buildCompletionForm } from './buildCompletionForm'
import { CustomerAction } from './CustomerAction'

class SimpleRegistrationCompletionState extends BaseModuleState {
  schemaId: string | null = null
  /** A JSON Schema, as JSON. */
  schema: string | null = null
  errorMessage: string | null = null
  errorCode: string | null = null
  uiFormSchema: ServerUiFormSchema | null = null
  customerAction: CustomerAction | null = null
}

class SimpleRegistrationCompletionGetters extends BaseModuleGetters<SimpleRegistrationCompletionState> {
  get schemaId(): string | null {
    return this.state.schemaId
  }

  get schema(): string | null {
    return this.state.schema
  }

  get uiFormSchema(): ServerUiFormSchema | null {
    return this.state.uiFormSchema
  }

  get customerAction(): CustomerAction | null {
    return this.state.customerAction
  }

  /** Null until the server has asked for something. */
  get updateIncompleteFieldsForm() {
    // Clearing `uiFormSchema` is enough to make the form null, even while the schema and its id
    // stay in the state.
    const { schema, schemaId, uiFormSchema } = this.state
    if (!schema || !uiFormSchema) return null
    const title = useI18n().$t('DUV2_REGISTRATION_COMPLETION_COUNTRY_TITLE')
    return { ...buildCompletionForm({ schema, uiFormSchema }, useCountryStore(), title), schemaId }
  }
}

class SimpleRegistrationCompletionMutations extends BaseModuleMutations<SimpleRegistrationCompletionState> {
  /**
   * Called without a value it clears the form, which is what the end of a session does.
   */
  setUiFormSchema(value: ServerUiFormSchema | null = null): void {
    this.state.uiFormSchema = value
  }

  setSchemaId(value: string | null = null): void {
    this.state.schemaId = value
  }

  setSchema(value: string | null = null): void {
    this.state.schema = value
  }

  setCustomerAction(value: CustomerAction | null): void {
    this.state.customerAction = value
  }

  setErrorMessage(value: string | null = null): void {
    this.state.errorMessage = value
  }

  setErrorCode(value: string | null = null): void {
    this.state.errorCode = value
  }
}

/** The refusals that are about one field. */
const refusedFields = new Map<string, string>([
  [RegistrationErrorCode.DUPLICATE_EMAIL, FormFieldName.EMAIL],
  [InvalidPhoneErrorCode.INVALID_PHONE, FormFieldName.PHONE_INPUT],
])

const logFailure = (error: unknown) => logger.createNamespace('SimpleRegistrationCompletionActions').error(error)
/**
 * The server takes the action in camel case: 'forbidden-country' is sent as 'forbiddenCountry',
 * 'create-pin-code' as 'createPinCode'.
 */
const toCamelCase = (name: string) => name.replace(/-(.)/g, (_, letter: string) => letter.toUpperCase())

/** Asks which entries of a short registration are missing for something the customer wants to do, and saves them. */
class SimpleRegistrationCompletionActions extends BaseModuleActions<
  SimpleRegistrationCompletionState,
  SimpleRegistrationCompletionGetters,
  SimpleRegistrationCompletionMutations
> {
  @Inject(getPinCodeModule) readonly pinCodeModule!: PinCodeContext
  /**
   * Called when a request starts, it returns a check to be called after the answer: is this still
   * the same customer?
   */
  private rememberCustomer!: ReturnType<typeof useCustomerMemory>

  override $init(store: RootStore): void {
    super.$init(store)
    this.rememberCustomer = useCustomerMemory()
    // The defaults of the form are the customer's own data.
    useSessionEnd(() => this.mutations.setUiFormSchema())
  }

  /** Never fails; tells whether there is something to fill in. */
  async fetchIncompleteRegistrationFields({
    customerAction = null,
    paymentSystemId = null,
  }: {
    customerAction?: CustomerAction | null
    paymentSystemId?: string | null
  }): Promise<boolean> {
    // Has to be taken before the request; taken after the answer it would compare the new customer
    // with themselves.
    const isSameCustomer = this.rememberCustomer()
    try {
      const { schemaId, formValidationSchema, uiFormSchema } = await getIncompleteRegistrationFields(
        getApiClient(),
        (data) => data.queries.registration.getIncompleteRegistrationFields,
        { options: { customerAction: customerAction && toCamelCase(customerAction), paymentSystemId } },
      )
      // Nothing is stored in either case, so a form from an earlier fetch stays as it is when the
      // server misses nothing.
      if (uiFormSchema.fields.length === 0 || !isSameCustomer()) return false
      this.mutations.setSchema(formValidationSchema)
      this.mutations.setSchemaId(schemaId)
      this.mutations.setUiFormSchema(uiFormSchema)
      return true
    } catch (error) {
      // A caller that gets false goes on as if nothing were missing, so the log is where a failed
      // fetch can be told from a complete registration.
      logFailure(error)
      return false
    }
  }

  /** Fails only with a `FormFieldsError`; why anything else went wrong stands in `errorMessage`. */
  async updateIncompleteRegistrationFields({
    formData,
    customerAction = null,
  }: {
    formData: FormValues
    customerAction?: CustomerAction | null
  }): Promise<void> {
    try {
      // The `await` keeps a rejection inside this `try`; returning the promise as it is would
      // bypass the handling below.
      await this.save(formData, customerAction)
    } catch (error) {
      // The form shows these errors on its fields, so they skip the analytics, the log and
      // `errorMessage`.
      if (error instanceof FormFieldsError) throw error
      if (error instanceof GqlApiServiceError) {
        // Set before the field is looked up, so the code is in the state even when the refusal is
        // then thrown to the form.
        this.mutations.setErrorCode(error.code.toString())
        const { uiFormSchema } = this.state
        const field = refusedFields.get(error.code.toString())
        // DUPLICATE_EMAIL, for example, ends on the e-mail field. Without a stored form there is
        // no field to put it on, and the refusal is handled like the other failures.
        if (field && uiFormSchema) throw toFieldsError(formData, uiFormSchema, field, error.message)
      }
      this.handleError(error)
      logFailure(error)
    }
  }

  /**
   * Takes whatever was thrown, as `convertToBaseError` gives it a code and a message; the log is
   * left to the caller.
   */
  handleError(error: unknown): void {
    const { code, message } = convertToBaseError(error)
    useAnalytics().push('ModalErrorMessages', { registration: { error: { message, code: code.toString() } } })
    this.mutations.setErrorMessage(message)
  }

  private async save(formData: FormValues, customerAction: CustomerAction | null): Promise<void> {
    const isSameCustomer = this.rememberCustomer()
    // Kept as a list because its order matters further down, where the first entry is compared
    // with the GeoIP country.
    const formParams = toKeyValueList(formData)
    const { result, registrationForm: form } = await updateIncompleteRegistrationFields(
      getApiClient(),
      (data) => data.mutations.registration.updateIncompleteRegistrationFields,
      { options: { schemaId: this.state.schemaId ?? '', formParams } },
    )
    // Stands before the event, the reload and the redirect, so that none of them reaches a
    // customer who has come since.
    if (!isSameCustomer()) return
    // From now on the customer is served, so every store loads its data as after a login.
    if (!form?.hasFieldsErrors && customerAction === CustomerAction.ForbiddenCountry) {
      useEventsBus().emit(AppBusEvent.USER_LOGIN, {})
    }
    // Without an OK there is no reload and no redirect, and the caller's promise still resolves.
    if (result !== 'OK') return

    // The server needs a moment to move a customer to another country, which is the first entry of such a form.
    if (formParams[0]?.value !== useCountryStore().geoIpCountryCode) {
      await sleep(useSiteConfigStore().millisToSleepAfterCountryChange)
    }
    // Comes after the pause, so that the data is read when the move to another country has had its
    // time. If it rejects, the redirect below is skipped and the failure is handled by the caller.
    await useUserStore().loadCustomerData(true)
    // An OK can come together with field errors. They are thrown after the reload, so the stores
    // are up to date while the customer corrects the form.
    if (form?.hasFieldsErrors) throw toFieldsError(formData, form.uiFormSchema, FormFieldName.PHONE_INPUT)
    this.moveOn(customerAction)
  }

  private moveOn(customerAction: CustomerAction | null): void {
    // After the creation of a PIN a page that waited for something else is ignored: a stored
    // '/deposits' leads home.
    const pending = customerAction === CustomerAction.CreatePinCode ? undefined : RedirectLocation.getRedirectLocation()
    // Cleared before the early return below, so a stored page cannot steer a later redirect.
    RedirectLocation.setRedirectLocation()
    // The PIN screen goes on by itself.
    if (!pending && this.pinCodeModule.state.showCompleteRegistrationFields) return
    // Home is the fallback when no page was waiting.
    useEventsBus().emit(AppBusEvent.REDIRECT, { to: pending ?? { name: RouteName.HOME }, replace: true })
  }
}

/**
 * Starts from the errors that the fields of the form carry and adds the one for `fieldId`. There
 * is no `message` when the server answered with a form instead of an exception.
 */
function toFieldsError(values: FormValues, form: ServerUiFormSchema, fieldId: string, message?: string) {
  const errors = getCustomErrorsFromFields(form, values)
  return new FormFieldsError(updateFieldErrorByFormError(values, fieldId, form, errors, message))
}

const registrationCompletionModule = createStoreModule(
  {
    state: SimpleRegistrationCompletionState,
    getters: SimpleRegistrationCompletionGetters,
    mutations: SimpleRegistrationCompletionMutations,
    actions: SimpleRegistrationCompletionActions,
  },
  'simple-registration-completion',
)

export type SimpleRegistrationCompletionContext = ContextOf<typeof registrationCompletionModule>

export function useRegistrationCompletionModule(): SimpleRegistrationCompletionContext {
  return useStoreModule(() => registrationCompletionModule)
}
