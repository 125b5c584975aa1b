export {
  getAuthData,
  getFullAuthData,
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
  loadBiometricAuthData,
  saveBiometricAuthData,
  syncBiometricAuthState,
  type BiometricDevice,
} from './biometricAuth'
export { getUniqueDeviceID, isFirstAppLaunch } from './deviceIds'
