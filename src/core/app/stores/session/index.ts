export { CLEAR_PASSWORD_KEY, useAuthStore, useIsLoggedIn } from './auth.store'
export { useAuthResponseStore } from './authResponse.store'
