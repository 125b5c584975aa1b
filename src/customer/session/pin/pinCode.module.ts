import {
  CustomerConfigKey,
  doCreatePinCode,
  doDeletePinCode,
  doVerifyPinCode,
  getPinCodeStatus,
  PinCodePlace,
  PinCodeStatus,
  resetPinCodeEmail,
  resetPinCodePhone,
  sendRestorePinLinkToEmail,
  sendRestorePinLinkToPhone,
  type PhoneCheckType,
} from '@/api'
import { getApiClient, getWriteOutcome, GqlApiAccessDeniedError, WriteOutcome } from '@/api/client'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { convertToBaseError } from '@/core/errors'
import { localStorageManager } from '@/core/storage'
import { useI18n } from '@/core/app/i18n'
import {
  BaseModuleActions,
  createStoreModule,
  useStoreModule,
  type ContextOf,
  type RootStore,
} from '@/core/app/stores/modules'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { PresetName, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { failureMarkup } from '@/core/app/ui-state/outcome'
import { watch } from 'vue'
import { useCustomerDataStore } from '../state/customerData.store'
import { useUserStore } from '../user/user.store'
import { PinCodeGetters, PinCodeMutations, PinCodeState } from './pinCodeState'
import { PinCodeStep } from './PinCodeStep'
import { readBanEnd } from './readBanEnd'

/** In local storage: "1" while a withdrawal may offer to create a PIN, "0" once the customer has turned that down. */
export const IS_PIN_CODE_MODAL_CREATE_AVAILABLE = 'IS_PIN_CODE_MODAL_CREATE_AVAILABLE'

const isFeatureOn = () => Boolean(useSiteConfigStore().pinCodeRequestedPlaces?.length)
const allowOffer = () => localStorageManager.setItem(IS_PIN_CODE_MODAL_CREATE_AVAILABLE, '1')

/** The login that waits for the PIN may have expired. Of a temporary session's end nobody else tells. */
function tellOfExpiredLogin(error: unknown): never {
  if (error instanceof GqlApiAccessDeniedError && useAuthStore().isTemporarySession) {
    useDialogsStore().showDialog({
      presetName: PresetName.ALERT_ERROR,
      options: { confirmMessage: failureMarkup(error) },
    })
  }
  throw error
}

/** The server counts wrong codes and decides on bans; the client only shows what it is told. */
class PinCodeActions extends BaseModuleActions<PinCodeState, PinCodeGetters, PinCodeMutations> {
  /** Counts the changes of the PIN. A status that was asked for before one is out of date. */
  private changes = 0

  override $init(store: RootStore): void {
    super.$init(store)
    const user = useUserStore()
    // The next login may be somebody else's. If the ban is theirs too, the server says so again.
    watch(
      () => user.pinCodeData,
      (heldBackLogin) => heldBackLogin && this.mutations.setBannedUntil(0),
      { flush: 'sync' },
    )
    if (!isFeatureOn()) return

    const bus = useEventsBus()
    // Not `useSessionEnd`: restoring a PIN lowers the logged-in flag in the middle of the flow. At a login as well, since
    // nobody tells of a logout that the server has not confirmed.
    bus.on([AppBusEvent.USER_LOGIN, AppBusEvent.USER_LOGOUT], () => {
      this.mutations.setStatus(null)
      this.mutations.setPinCodeRequestedAtLogin(false)
      this.mutations.update({ prevStep: null, wasPinCodeSetOnce: false })
    })
    bus.on(AppBusEvent.USER_LOGIN, () => {
      void this.status()
      this.pinCodeRequestedAtLogin()
      this.mutations.setBannedUntil(0)
      allowOffer()
    })

    void this.status()
    // The customer's record may come later than the first page that needs this module.
    const customer = useCustomerDataStore()
    watch(
      () => customer.createPinCodeModalCounter,
      (count) => this.mutations.setPinCodeModalCounter(count),
      { immediate: true },
    )
    if (!localStorageManager.getItem(IS_PIN_CODE_MODAL_CREATE_AVAILABLE)) allowOffer()
    watch(
      () => customer.isPinCodeRequestedOnLogin,
      () => this.pinCodeRequestedAtLogin(),
      { immediate: true },
    )
  }

  create(code: string): Promise<void> {
    return this.change(PinCodeStatus.SET, () =>
      doCreatePinCode(getApiClient(), (data) => data.mutations.pinCode.createPinCode, { options: { code } }),
    )
  }

  delete(code: string): Promise<void> {
    return this.change(null, () =>
      doDeletePinCode(getApiClient(), (data) => data.mutations.pinCode.deletePinCode, { options: { code } }),
    )
  }

  verify(code: string): Promise<void> {
    return this.whileLoading(async () => {
      const place = this.state.pinCodePlace
      await doVerifyPinCode(getApiClient(), (data) => data.mutations.pinCode.verifyPinCode, {
        options: { code, place: place ?? PinCodePlace.UNKNOWN },
      })
      // The customer has left this check before its answer came.
      if (place !== this.state.pinCodePlace) return
      if (place === PinCodePlace.PIN_CODE_AT_LOGIN_SETTING) await this.switchPinCodeAtLogin()
      this.mutations.setPinCodePlace(null)
    })
  }

  login(code: string): Promise<void> {
    return this.whileLoading(async () => {
      await useUserStore().doPinCodeLogin(code)
      this.mutations.setStep(null)
    })
  }

  /** Never fails. Gives nothing without a PIN, and when the server could not be asked. */
  async status(silent = false): Promise<PinCodeStatus | undefined> {
    if (!isFeatureOn()) return undefined
    const isSameLoginState = useAuthStore().rememberLoginState()
    const { changes } = this
    const answer = await getPinCodeStatus(
      getApiClient(),
      (data) => data.queries.pinCode.getPinCodeStatus,
      {},
      { silent },
    ).catch(() => undefined)
    if (!answer || !isSameLoginState() || changes !== this.changes) return undefined

    this.mutations.setStatus(answer.status)
    this.mutations.setWasPinCodeSetOnce(answer.wasPinCodeSetOnce ?? false)
    if (answer.status === PinCodeStatus.RESET) this.mutations.setStep(PinCodeStep.MODAL_CREATE)
    return answer.status ?? undefined
  }

  /** Takes the setting over from the customer's record. */
  pinCodeRequestedAtLogin(): void {
    this.mutations.setPinCodeRequestedAtLogin(useCustomerDataStore().isPinCodeRequestedOnLogin)
  }

  handleError(error: unknown): never {
    const banEnd = readBanEnd(error)
    if (banEnd) {
      this.mutations.setBannedUntil(banEnd)
      this.mutations.setStep(PinCodeStep.COUNTDOWN)
    } else {
      this.mutations.setError(convertToBaseError(error).message)
    }
    this.mutations.setLoading(false)
    throw error
  }

  async sendRestorePinTokenPhone(method: PhoneCheckType): Promise<void> {
    await sendRestorePinLinkToPhone(getApiClient(), (data) => data.mutations.pinCode.sendResetTokenPhone, {
      options: { method },
    }).catch(tellOfExpiredLogin)
  }

  async sendRestorePinLinkToEmail(): Promise<void> {
    await sendRestorePinLinkToEmail(getApiClient(), (data) => data.mutations.pinCode.sendResetTokenEmail, {
      options: {},
    }).catch(tellOfExpiredLogin)
  }

  async resetPinCodeEmail(token: string): Promise<void> {
    await resetPinCodeEmail(getApiClient(), (data) => data.mutations.pinCode.resetPinCodeEmail, { options: { token } })
  }

  async resetPinCodePhone(token: string): Promise<void> {
    await resetPinCodePhone(getApiClient(), (data) => data.mutations.pinCode.resetPinCodePhone, { options: { token } })
  }

  /** The customer has left the flow. A withdrawal or a limit that waited for the PIN must not go out later. */
  abandon(): void {
    this.mutations.setStep(null)
    this.mutations.setRouteFrom(null)
    this.mutations.setPinCodePlace(null)
    this.mutations.setResetToken({ value: '' })
    useEventsBus().emit(AppBusEvent.PIN_CHECK_ABANDONED, {})
  }

  /** Only a refusal proves that the PIN is as it was: of a change that was made, the answer can be lost. */
  private change(status: PinCodeStatus | null, request: () => Promise<unknown>): Promise<void> {
    return this.whileLoading(async () => {
      try {
        await request()
      } catch (error) {
        if (getWriteOutcome(error) !== WriteOutcome.NOT_CARRIED_OUT) void this.status(true)
        throw error
      }
      this.changes += 1
      this.mutations.setStatus(status)
      getApiClient().separateReads()
      void this.status(true)
    })
  }

  private async whileLoading(request: () => Promise<void>): Promise<void> {
    this.mutations.setLoading(true)
    await request().catch((error: unknown) => this.handleError(error))
    this.mutations.setLoading(false)
  }

  private async switchPinCodeAtLogin(): Promise<void> {
    const value = !this.state.pinCodeRequestedAtLogin
    const config = CustomerConfigKey.IS_PIN_CODE_REQUESTED_ON_LOGIN
    const isSameSession = getApiClient().rememberSession()
    const isSaved = await useUserStore().setAdditionalPropsUser({ config, value: { value } })
    if (!isSameSession()) return
    if (isSaved) return this.mutations.setPinCodeRequestedAtLogin(value)
    useDialogsStore().showDialog({
      presetName: PresetName.ALERT_ERROR,
      options: { confirmMessage: useI18n().$t('DUV2_TECHNICAL_ERROR') },
    })
  }
}

const pinCodeModule = createStoreModule(
  { state: PinCodeState, getters: PinCodeGetters, mutations: PinCodeMutations, actions: PinCodeActions },
  'pin-code',
)

export type PinCodeContext = ContextOf<typeof pinCodeModule>

export function getPinCodeModule() {
  return pinCodeModule
}

export function usePinCodeModule(): PinCodeContext {
  return useStoreModule(getPinCodeModule)
}
