import { isSecureAddress } from '@/core/utils/text'

/** For frames that get the camera: one on the application's own origin would have all its rights as well. */
export function isForeignSecureAddress(address: string): boolean {
  return isSecureAddress(address) && new URL(address).origin !== location.origin
}
