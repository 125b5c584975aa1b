/*
 * Checks that the biometric update, which waits for the first screen, is dropped when the customer
 * logs out during that wait.
 */
import { useAuthStore } from '@/core/app/stores/session'
import { useRootStore } from '@/core/app/stores/root'
import { useBiometricAuthStore } from '@/customer/session/login/biometricAuth.store'
import { neighbours } from '@/device/services/store/neighbours'
import { expect, it, vi } from 'vitest'
import { connectRooms } from './connectRooms'

it.each([true, false])('speaks of the login by finger only to the customer of the start (%s)', async (isStillThere) => {
  connectRooms()
  const auth = useAuthStore()
  const update = vi.spyOn(useBiometricAuthStore(), 'updateBiometricApi').mockResolvedValue(true)
  auth.setLoggedIn(true)
  // Not awaited yet: the call has remembered the customer and now waits for the content to be
  // loaded, which leaves room for the logout.
  const updating = neighbours.value.updateBiometricApi()
  if (!isStillThere) auth.setLoggedIn(false)
  useRootStore().setAppMainContentLoaded()
  expect(await updating).toBe(isStillThere)
  expect(update).toHaveBeenCalledTimes(isStillThere ? 1 : 0)
})
