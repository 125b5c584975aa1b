export {
  getAuthData,
  readAuthDataAnew,
  removeAuthData,
  removeAuthDataOfOthers,
  setAuthData,
  updateAuthPassword,
  type AuthData,
} from './authData'
export {
  clearBiometricAuthToken,
  deleteOldFingerScan,
  getBaseBiometricAuthData,
  hasOldFingerScan,
  isSecretWithdrawn,
  loadBiometricAuthData,
  saveBiometricAuthData,
  syncBiometricAuthState,
  type BiometricDevice,
} from './biometricAuth'
export { getFullAuthData, getUniqueDeviceID } from './deviceIds'
export { isFirstAppLaunch } from './firstLaunch'
