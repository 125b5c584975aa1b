export interface ApkUpdateSettings {
  apkStorageUrl: string
  apkName: string
  appVersion: string
  isUpdateAvailable: boolean
  isApkUpdateMandatory: boolean
}

export interface ApkUpdate {
  url: string
  isMandatory: boolean
}

/** The package to offer, if there is a newer one. The one for this customer alone goes before the one for all. */
export function findUpdate(
  common: ApkUpdateSettings | null | undefined,
  forCustomer: ApkUpdateSettings | null | undefined,
  installedVersion: string,
): ApkUpdate | undefined {
  // The phone does not tell its version. It may have the newest one, and would be asked for it again and again.
  if (installedVersion === '0') return undefined
  const settings = forCustomer?.isUpdateAvailable ? forCustomer : common
  if (!settings?.isUpdateAvailable || !isNewer(settings.appVersion, installedVersion)) return undefined
  const { apkStorageUrl, apkName, isApkUpdateMandatory } = settings
  // Whoever could change the package on its way would own the phone.
  if (!apkStorageUrl.startsWith('https://') || !/^[\w-][\w.-]*$/.test(apkName)) return undefined
  return { url: `${apkStorageUrl.replace(/\/$/, '')}/${apkName}`, isMandatory: isApkUpdateMandatory }
}

/** Number by number: 6.69.10 is newer than 6.69.9. */
export function isNewer(version: string, than: string): boolean {
  const numbers = version.split('.').map(Number)
  const others = than.split('.').map(Number)
  const places = Array.from({ length: Math.max(numbers.length, others.length) }, (_, place) => place)
  const difference = places.map((place) => (numbers[place] ?? 0) - (others[place] ?? 0)).find((one) => one !== 0)
  return difference !== undefined && difference > 0
}
