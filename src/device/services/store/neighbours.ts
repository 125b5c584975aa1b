import { shallowRef } from 'vue'

export interface PushState {
  isSupported: boolean
  isAllowed: boolean
  token: string
  deviceUUID: string
}

/** What subjects of the application tell the phone's side about the customer. */
export interface PhoneNeighbours {
  readPushState(): PushState
  /** Moves a login by finger of an older version to the present kind. */
  updateBiometricApi(): Promise<unknown>
}

const strangers: PhoneNeighbours = {
  readPushState: () => ({ isSupported: false, isAllowed: false, token: '', deviceUUID: '' }),
  updateBiometricApi: () => Promise.resolve(),
}

export const neighbours = shallowRef(strangers)

/** Start-up introduces them before it creates the store of the application on the phone. */
export function providePhoneNeighbours(connected: Partial<PhoneNeighbours>): void {
  neighbours.value = { ...neighbours.value, ...connected }
}
