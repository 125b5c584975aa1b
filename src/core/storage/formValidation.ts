import { isLocalStorageAvailable } from './isLocalStorageAvailable'

const key = 'disable_form_validation'

/** A developer's switch: forms are sent to the server as they are. */
export function isFormValidationDisabled(): boolean {
  return isLocalStorageAvailable() && Boolean(localStorage.getItem(key))
}

export function disableFormValidation(): void {
  if (isLocalStorageAvailable()) localStorage.setItem(key, '1')
}

export function enableFormValidation(): void {
  if (isLocalStorageAvailable()) localStorage.removeItem(key)
}
