/** What `www/scripts/config.js` publishes before the bundle runs. */
export interface StartupConfig {
  readonly env: string
  /** Package id of the phone application. */
  readonly appId: string
  readonly appBuildId: string
  readonly appName: string
  readonly appProduct: string
  readonly appSkin: string
  readonly appStore: string
  /** Origin of every server call. Changes when another domain takes over, so read it for each use. */
  appOrigin: string
  readonly appDefaultOrigin: string
  readonly api1PublicUrl: string
  readonly api2PublicUrl: string
  readonly api3PublicUrl: string
  readonly artifact: string
  readonly apkName: string
  readonly apkForceUpdateUrl: string
  readonly companyEmail: string
  readonly apkUpdate: { readonly isEnabled: boolean }
  readonly liveUpdate: {
    readonly isEnabled: boolean
    readonly appId: string
    readonly channel: string
    readonly updateMethod: string
    readonly maxVersions: number
    readonly minBackgroundDuration: number
  }
  readonly appsFlyer: { readonly developerKey: string }
  readonly deepLinks: {
    readonly exclude: readonly string[]
    readonly intents: { readonly authIntent: string; readonly webIntent: string; readonly pushIntent: string }
    /** Separated by commas. */
    readonly allowedSchemes: string
  }
  backup?: BackupConfig
  readonly wm: string
  /** "0" while the phone does not tell it. */
  readonly apkVersion: string

  /** An empty URL means that the link does nothing. */
  readonly paymentCentreSiteUrl: string
  readonly paymentCentreWalletAuthUrl: string
  readonly paymentCentreSignUpUrl: string
  readonly innRegulatorInfoLink: string
  readonly regulatorSelfExclusionFormUrl: string
  readonly authenticatorStoreUrl: string
  readonly webFontUrl: string
  readonly captchaProviderUrl: string
  readonly liveChatAccessToken: string
  /** Where the CRM's realtime channel is; empty for the hosted service in the region that the CRM names. */
  readonly crmChannelOrigin: string

  /** Where the trackers' scripts come from; nothing is loaded from an empty URL, and nothing collected for it. */
  readonly analytics: {
    readonly counterScriptUrl: string
    readonly tagManagerScriptUrl: string
    /** Hands a record to the deployment's retargeting service. */
    readonly retarget?: (order: { command: string; payload: object; params?: Record<string, string> }) => void
  }
  /** Pages of payment providers that tell the outcome of a deposit, by the beginning of their URL. */
  readonly paymentOutcomePages: readonly {
    readonly addressPrefix: string
    readonly outcome: 'success' | 'process'
  }[]

  activeDomain(): Promise<string | undefined>
  allDomains(): Promise<readonly unknown[]>
  appLocale(): string
}

export interface BackupConfig {
  isEnabled: boolean
  /** Letters separated by commas; a later one has the higher priority. */
  readonly domainBackupSchemes: string
  /** HTTPS base URLs of the backup lists, separated by commas. */
  readonly storage: string
  /** Kinds of backup lists; without a kind no list is read. */
  readonly listKinds: readonly string[]
}

declare global {
  interface Window {
    NativeApp?: { config: StartupConfig }
  }
}

/** The live object itself: what another part changes is seen by every holder. */
export function getNativeAppConfig(): StartupConfig {
  const config = window.NativeApp?.config
  if (!config) {
    throw new Error('The start-up configuration is missing. The shell page must load scripts/config.js first.')
  }
  return config
}

export function getBackupConfig(): Readonly<BackupConfig> {
  return getNativeAppConfig().backup ?? { isEnabled: false, domainBackupSchemes: 'd', storage: '', listKinds: [] }
}

export function updateAppOrigin(origin: string): void {
  getNativeAppConfig().appOrigin = origin
}

export function setBackupEnabled(isEnabled: boolean): void {
  const config = getNativeAppConfig()
  if (config.backup) config.backup.isEnabled = isEnabled
  else config.backup = { ...getBackupConfig(), isEnabled }
}
