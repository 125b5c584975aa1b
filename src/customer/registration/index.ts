export { getRegistrationModule, useRegistrationModule, type RegistrationModuleContext } from './registration.module'
