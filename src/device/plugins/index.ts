export {
  getPhonePlugins,
  type BrowserWindow,
  type BrowserWindowEvent,
  type BrowserWindowHandler,
  type IdentityOptions,
  type PhonePlugins,
  type PhoneSocket,
  type PromptTexts,
  type PushData,
  type SocketHandlers,
} from './PhonePlugins'
export { inTime } from './inTime'
export { reasonText } from './reasonText'
export {
  getBackupConfig,
  getNativeAppConfig,
  setBackupEnabled,
  updateAppOrigin,
  type StartupConfig,
} from './startupConfig'
