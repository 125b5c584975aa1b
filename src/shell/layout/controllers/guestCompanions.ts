/*
 * Hands out the idle registration and the saved-logins lookup together.
 */
import { useCasAuthStore } from '@/customer/session'

export { armIdleRegistration } from './idleRegistration'

export const findSavedLogins = (): Promise<void> => useCasAuthStore().getSavedLogins()
