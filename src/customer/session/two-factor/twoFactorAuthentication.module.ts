/*
 * Holds what the server gives for the second factor, namely the key, its link and picture and the
 * reserve keys, and switches the mode on and off. The module's own API requests go through take,
 * which keeps an answer or a refusal only while the same customer is there. Answers reach the
 * state through mutations, and pages learn of a refusal by watching g2svError.
 */
import {
  disableCustomerMode,
  enableCustomerMode,
  getAuthenticatorUri,
  getAuthenticatorUriQRCode,
  resetDisposableKeys,
  type G2SVEnableCustomerModeRequest,
  type QRCodeRequest,
} from '@/api'
import { getApiClient, GqlApiServiceError } from '@/api/client'
import {
  BaseModuleActions,
  BaseModuleGetters,
  BaseModuleMutations,
  BaseModuleState,
  createStoreModule,
  useStoreModule,
  type ContextOf,
  type RootStore,
} from '@/core/app/stores/modules'
import { useCustomerMemory, useSessionEnd } from '../state/sessionEnd'
import { useUserStore } from '../user/user.store'

class TwoFactorAuthenticationState extends BaseModuleState {
  /** The key that the authenticator app makes its codes from. */
  secret = ''
  /** Only while their dialog is open. */
  reservedKeys: readonly string[] = []
  /** Adds the key to the authenticator app. */
  g2svLink = ''
  /** The same link as the source of an image. */
  qrCode = ''
  /** The server's last refusal. Pages watch it. */
  g2svError: GqlApiServiceError | null = null
}

class TwoFactorAuthenticationGetters extends BaseModuleGetters<TwoFactorAuthenticationState> {
  get stringifyReservedKeys(): string[] {
    // Puts a space after each four digits and trims the one left at the end: "11112222" becomes
    // "1111 2222".
    return this.state.reservedKeys.map((key) => key.replace(/\d{4}/g, '$& ').trim())
  }
}

class TwoFactorAuthenticationMutations extends BaseModuleMutations<TwoFactorAuthenticationState> {
  setSecret(secret: string): void {
    this.state.secret = secret
  }

  setReservedKeys(keys: readonly string[]): void {
    // The copy makes a new array on each call, so a watcher of reservedKeys runs even when an
    // empty list replaces an empty one.
    this.state.reservedKeys = [...keys]
  }

  setLink(link: string): void {
    this.state.g2svLink = link
  }

  setG2SVError(error: GqlApiServiceError): void {
    this.state.g2svError = error
  }

  setQRCode(qrCode: string): void {
    this.state.qrCode = qrCode
  }
}

/** Whether the second factor is offered, and whether it is on, stands in the customer's record. */
class TwoFactorAuthenticationActions extends BaseModuleActions<
  TwoFactorAuthenticationState,
  TwoFactorAuthenticationGetters,
  TwoFactorAuthenticationMutations
> {
  /**
   * Set in $init, which has to run before any action that goes through take.
   */
  private rememberCustomer!: ReturnType<typeof useCustomerMemory>

  override $init(store: RootStore): void {
    super.$init(store)
    this.rememberCustomer = useCustomerMemory()
    // One update clears the keys, the link and the picture as soon as the session ends. A reserve
    // keys dialog that is open closes by its own watch on reservedKeys.
    useSessionEnd(() => this.mutations.update({ secret: '', reservedKeys: [], g2svLink: '', qrCode: '' }))
  }

  /** A refusal is only stored: that it has worked shows in `reservedKeys`. */
  async enableTFA(request: G2SVEnableCustomerModeRequest): Promise<void> {
    try {
      await this.take(
        enableCustomerMode(getApiClient(), (data) => data.mutations.g2sv.enableCustomerMode, { options: request }),
        ({ disposableKeys }) => this.mutations.setReservedKeys(disposableKeys),
      )
    } catch (error) {
      // By now take has dealt with the refusal, so it may be swallowed here. Other errors, such as
      // a lost connection, still go to the caller.
      if (!(error instanceof GqlApiServiceError)) throw error
    }
  }

  /**
   * Rejects on a refusal, unlike enableTFA. After a success the promise also waits for the
   * customer's record to be loaded again, since that record says whether the mode is on.
   */
  disableTFA(code: string): Promise<void> {
    return this.take(
      disableCustomerMode(getApiClient(), (data) => data.mutations.g2sv.disableCustomerMode, { options: { code } }),
      ({ result }) => (result ? this.updateAppData() : undefined),
    )
  }

  regenerateTFA(code: string): Promise<void> {
    return this.take(
      resetDisposableKeys(getApiClient(), (data) => data.mutations.g2sv.resetDisposableKeys, { options: { code } }),
      ({ disposableKeys }) => this.mutations.setReservedKeys(disposableKeys),
    )
  }

  getAuthenticatorUri(): Promise<void> {
    // The old picture goes before the new key is asked for: it holds the link of the earlier key,
    // and would otherwise stay until getQRCode has answered.
    this.mutations.setQRCode('')
    return this.take(
      getAuthenticatorUri(getApiClient(), (data) => data.queries.g2sv.getAuthenticatorUri, {}),
      ({ authenticatorUri, secret }) => {
        this.mutations.setLink(authenticatorUri)
        this.mutations.setSecret(secret)
      },
    )
  }

  getQRCode(request: QRCodeRequest): Promise<void> {
    return this.take(
      getAuthenticatorUriQRCode(getApiClient(), (data) => data.queries.g2sv.getQRCode, { options: request }),
      ({ qrCode }) => this.mutations.setQRCode(qrCode),
    )
  }

  resetReservedKeys(): void {
    this.mutations.setReservedKeys([])
  }

  updateAppData(): Promise<void> {
    return useUserStore().loadCustomerData()
  }

  /** Keys that arrive after their customer's session must not be there for the next one. */
  private async take<Answer>(request: Promise<Answer>, keep: (answer: Answer) => Promise<void> | void): Promise<void> {
    // Must come before the await. Taken afterwards, it would remember the session of the moment
    // and never notice that a customer had gone.
    const isSameCustomer = this.rememberCustomer()
    try {
      const answer = await request
      // As keep is awaited inside the try, a refusal of the reload that disableTFA starts is
      // stored like one of the request itself.
      if (isSameCustomer()) await keep(answer)
    } catch (error) {
      // Only refusals by the server are stored; the rethrow lets the caller handle the rest. A
      // caller that tells the customer of both must skip GqlApiServiceError, or the same refusal
      // is shown twice.
      if (error instanceof GqlApiServiceError && isSameCustomer()) this.mutations.setG2SVError(error)
      throw error
    }
  }
}

const tfaModule = createStoreModule(
  {
    state: TwoFactorAuthenticationState,
    getters: TwoFactorAuthenticationGetters,
    mutations: TwoFactorAuthenticationMutations,
    actions: TwoFactorAuthenticationActions,
  },
  'two-factor-authentication',
)

export type TwoFactorAuthenticationContext = ContextOf<typeof tfaModule>

export function twoFactorAuthenticationModule() {
  return tfaModule
}

export function useTwoFactorAuthenticationModule(): TwoFactorAuthenticationContext {
  return useStoreModule(twoFactorAuthenticationModule)
}
