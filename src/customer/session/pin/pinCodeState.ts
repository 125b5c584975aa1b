import type { PinCodePlace, PinCodeStatus } from '@/api'
import { BaseModuleGetters, BaseModuleMutations, BaseModuleState } from '@/core/app/stores/modules'
import type { RouteParamsRawGeneric } from 'vue-router'
import type { PinCodeStep } from './PinCodeStep'

export interface PinCodeRouteFrom {
  name: string
  params?: RouteParamsRawGeneric
}

export class PinCodeState extends BaseModuleState {
  prevStep: PinCodeStep | null = null
  /** Null while no flow is running. */
  step: PinCodeStep | null = null
  loading = false
  /** Why the last request failed; it stands under the digits. */
  error = ''
  /** Null without a PIN, and until the server has told. */
  status: PinCodeStatus | null = null
  /** How often the customer has left the creation of a PIN unfinished. */
  pinCodeModalCounter = 0
  pinCodeRequestedAtLogin = false
  /** By the phone's clock; 0 without a ban. */
  bannedUntil = 0
  /** What the pending verification is for. */
  pinCodePlace: PinCodePlace | null = null
  /** From the link in the letter, or the code of the SMS. */
  resetToken = ''
  isPhoneReset = false
  resetErrorMessage = ''
  /** Where the PIN screen returns; without one it closes like any modal page. */
  routeFrom: PinCodeRouteFrom | null = null
  showCompleteRegistrationFields = false
  wasPinCodeSetOnce = false
}

export class PinCodeGetters extends BaseModuleGetters<PinCodeState> {
  get prevStep(): PinCodeStep | null {
    return this.state.prevStep
  }

  get step(): PinCodeStep | null {
    return this.state.step
  }

  get loading(): boolean {
    return this.state.loading
  }

  get error(): string {
    return this.state.error
  }

  get status(): PinCodeStatus | null {
    return this.state.status
  }

  get pinCodeModalCounter(): number {
    return this.state.pinCodeModalCounter
  }

  get pinCodeRequestedAtLogin(): boolean {
    return this.state.pinCodeRequestedAtLogin
  }

  get bannedUntil(): number {
    return this.state.bannedUntil
  }

  get pinCodePlace(): PinCodePlace | null {
    return this.state.pinCodePlace
  }

  get routeFrom(): PinCodeRouteFrom | null {
    return this.state.routeFrom
  }

  get showCompleteRegistrationFields(): boolean {
    return this.state.showCompleteRegistrationFields
  }
}

export class PinCodeMutations extends BaseModuleMutations<PinCodeState> {
  setStep(step: PinCodeStep | null): void {
    this.state.prevStep = this.state.step
    this.state.step = step
  }

  setLoading(isLoading: boolean): void {
    this.state.loading = isLoading
  }

  setError(message: string): void {
    this.state.error = message
  }

  setStatus(status: PinCodeStatus | null): void {
    this.state.status = status
  }

  setPinCodeModalCounter(count: number): void {
    this.state.pinCodeModalCounter = count
  }

  setPinCodeRequestedAtLogin(isRequested: boolean): void {
    this.state.pinCodeRequestedAtLogin = isRequested
  }

  setBannedUntil(time: number): void {
    this.state.bannedUntil = time
  }

  setPinCodePlace(place: PinCodePlace | null): void {
    this.state.pinCodePlace = place
  }

  setRouteFrom(route: PinCodeRouteFrom | null): void {
    this.state.routeFrom = route
  }

  setShowCompleteRegistrationFields(isShown: boolean): void {
    this.state.showCompleteRegistrationFields = isShown
  }

  setWasPinCodeSetOnce(wasSet: boolean): void {
    this.state.wasPinCodeSetOnce = wasSet
  }

  setResetToken({ value, isPhoneReset = false }: { value: string; isPhoneReset?: boolean }): void {
    this.state.resetToken = value
    this.state.isPhoneReset = isPhoneReset
  }

  setResetPinError(message: string): void {
    this.state.resetErrorMessage = message
  }
}
